import { createSide } from '../../../review-service/side';
import { startTalk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

const LATER = '(Inatekelezwa ukifungua HARBO Assistant kwa wakati huo.)';

test.each([
  [
    'Kila Ijumaa nitumie unpaid invoices pdf',
    `Ratiba imewekwa: Kila ijumaa 8:00\nAmri: "unpaid invoices pdf"\n${LATER}`,
  ],
  [
    'Weka ratiba kila Jumatatu saa 4 asubuhi nitumie unpaid invoices',
    `Ratiba imewekwa: Kila jumatatu 10:00\nAmri: "nitumie unpaid invoices"\n${LATER}`,
  ],
  ['kila siku saa 2 usiku nipe summary ya leo', `Ratiba imewekwa: Kila siku 20:00\nAmri: "summary ya leo"\n${LATER}`],
  ['Order zipi hazijalipwa?', 'Unpaid orders by registration name'],
  ['Naweza kulipa Kibaha Tyre Centre 500,000 leo?', 'Kibaha Tyre Centre\nAvailable balance'],
  ['Staff activity leo', 'Ukaguzi — shughuli'],
  ['Ongeza mteja mpya', 'Nimefungua Customers. Tumia kitufe'],
  [
    'Ongeza mteja mpya Magari Spares',
    'Nitaunda mteja (customer) mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: Magari Spares\n',
  ],
  ['Nipe invoice HC-0193 pdf', 'Sawa — nimefungua Invoices.\nTafuta: HC-0193'],
  ['invoce hazijalpwa', 'Invoice hazijalipwa: '],
  ['Nipe list ya trucks zinazosubiri mzigo', 'Magari yanayoweza kupakiwa'],
  ['Nimepokea malipo kutoka Kopa Ridge 5,000,000', 'Rekodi malipo ya invoice.'],
  ['magari gani yamechelewa', 'Safari zilizo wazi, zilizochelewa: '],
  ['T 103 iko wapi?', 'Lori 2 zinafanana na "T 103". Chagua moja:\n• T 103 '],
  ['Ripoti ya truck owner Mariam Shayo pdf', 'Nita-export truck owner report:\nOwner: Mariam Shayo\n'],
  ['Onyesha expenses za T103DQC', 'Gharama — T103DQC: '],
  ['Send me unpaid invoices to my email', 'Nitatumia barua pepe invoice list:\nFilter: unpaid\n'],
  ['Nani anatudai? Na nani tunamdai?', 'Amri nyingi — nafanya hatua kwa hatua:\n\n\n\nHatua 1/2: Nani anatudai?'],
  ['Unpaid invoices for Kopa Ridge', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  // The figures are those of the customer or truck that is named, even if the name is misspelt.
  ['Tunamdai Twiga Tiles kiasi gani', 'Invoice hazijalipwa — Twiga Tiles: '],
  ['Gurudumu wanatudai kiasi gani', 'Tunadaiwa na Gurudumu Tyres:'],
  ['Invoce ya kopa rige ambazo hazjalipwa', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ['vipi Kopa Ridge wamelipa?', 'Malipo yaliyopokelewa — Kopa Ridge Mining: '],
  ['t810dvd iko wap', 'Lori T 810 DVD\n'],
  ['Nipeleke kwenye invoices', 'Sawa — nimefungua Invoices.\nNiulize'],
  ['salio la ziwa', '"ziwa" ni yupi?\n• Ziwa Grain Millers (mteja)\n• Ziwa Commercial Bank (benki)'],
  ['Hali ya mteja KOPEL', 'Sijapata mteja "KOPEL" kwenye mfumo.'],
  [
    'ongeza supplier Simba Spares simu 0713445566 na mteja Jumbo',
    'Amri nyingi — nafanya hatua kwa hatua:\n\n\n\nHatua 1/2: ongeza supplier Simba Spares',
  ],
  // Abbreviations, typing errors and fillers.
  ['mambo vip bana, deni la twiga tyles ni ngap', 'Invoice hazijalipwa — Twiga Tiles: '],
  ["where's truck 928 DVC", 'Lori T 928 DVC\n'],
  ['kuna vibali vimeexpire?', 'Hati zilizoisha: '],
  ['wapi lori T 938 DBQ na T 160 DXJ', 'Lori T 938 DBQ\n'],
  ['tumelipa Kibaha Tyre Centre kiasi gani', 'Miamala iliyotoka — Kibaha Tyre Centre · '],
  ['orders za mwezi wa tisa za Kibaha tyre centre', 'Order — Kibaha Tyre Centre · September '],
  ['papers za magari zinazoisha mwezi ujao', 'Hati — mwezi ujao: '],
  ['T 636 DEX yupo Dar anashusha mzigo', 'Sijaweka position bado.'],
  // An owner isn't the driver, and "invoices of August" has the month of the invoices, not of the payment.
  ['Gari la Frank Makame mwenye gari liko wapi', 'Lori — Frank Makame: lori T 793 DJN · hakuna safari wazi\n'],
  ['Safina Cold Foods wamelipa invoice za mwezi wa nane zote', 'Invoice — Safina Cold Foods · August '],
  ['nani hajalipa invoice ya zaidi ya siku 44', 'Invoice hazijalipwa — zaidi ya siku 44: '],
  ['list ya invoice zilizolipwa leo', 'Malipo yaliyopokelewa — leo: '],
  ['T 617 DAR bima yake ya trailer ipo?', 'Hati za bima, za trailer — T 617 DAR: inaisha '],
  ['nani anatudai hela ya matairi', 'Gharama za matairi, ambazo hazijalipwa: '],
  // A trip there and back counts once.
  ['safari ngapi zimekamilika mwezi huu', 'Safari zilizofungwa — mwezi huu: 97 (njia 133, '],
  ['safari za Dar Lilongwe mwaka huu', 'Safari — Dar es Salaam · Lilongwe · mwaka huu: 36 '],
  ['weka T 202 DMW Chingola', 'Sijaweka position bado. Unamaanisha hii?'],
  ['trucks of QIM', 'Lori — QIM TRANSPORT: '],
  [
    'Ongeza mteja: Makuyuni Beans Ltd, yupo Arusha, contact ni Neema Laizer 0786 300 411',
    'Nitaunda mteja (customer) mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: Makuyuni Beans Ltd\n• Simu: 0786300411\n• Mtu wa kuwasiliana: Neema Laizer\n• Mahali: Arusha\n',
  ],
  ['safari zilizo wazi za kwenda Kigali', 'Safari zilizo wazi — Kigali: 1 · lori 1'],
  ['kuna breakdown yoyote leo?', 'Ubovu ulioripotiwa ambao haujamalizika: 3\n'],
  ['total cash we have in the bank today', 'Salio la benki: TZS 667,603,500 + USD '],
  ['PR-0011 imelipwa?', 'Maombi ya malipo — PR-0011: haijalipwa bado, Approved\n'],
  ['leseni ya LATRA ya T 379 DMG imeisha lini', 'Hati za LATRA — T 379 DMG: '],
  ['Iringa garage wana sh ngapi kwenye akaunti yao kwetu', 'Salio la Iringa Roadside Garage: '],
  ['simu ya Hassan Kileo', 'Mkuki Energies Chalinze:\n'],
  ['mteja gani hajalipa chochote mwaka huu', 'Malipo yaliyopokelewa — mwaka huu: hakuna kabisa kwa wateja 1\n'],
  ['dereva gani hana simu', 'Madereva bila simu: '],
  ['wafanyakazi waliosimamishwa ni wangapi', 'Wafanyakazi waliosimamishwa: '],
  ['akaunti gani ina hela nyingi zaidi', 'Salio la benki, kubwa zaidi:\n• Benki ya Pwani · SALARY ACCOUNT: '],
  [
    'tumehamisha kiasi gani kutoka fundi kwenda mkuki chalinze',
    'Balance transfers — Fundi Truck Spares · Mkuki Energies Chalinze: ',
  ],
  [
    'ukichukua hela ya collections ukaongeza na ya operations unapata ngapi',
    'Salio la benki — QIM TRANSPORT collections · ',
  ],
  ['gross ya mishahara ya mwezi huu', 'Mishahara kabla ya makato — mwezi huu: '],
  // Each word narrows the answer: a currency, an amount, a state, a route or a supplier.
  ['invoice za dola ambazo hazijalipwa', 'Invoice hazijalipwa — USD: '],
  ['unpaid invoices over 5 million shillings', 'Invoice hazijalipwa — zaidi ya TZS 5,000,000: '],
  ['nionyeshe invoice kubwa tano ambazo hazijalipwa', 'Invoice hazijalipwa: 5 · '],
  ['Route za Dar kwenda Lubumbashi ziko ngapi', 'Safari zilizo wazi — Dar es Salaam · Lubumbashi: '],
  ['expenses ambazo hazijalipwa kwa Mkuki Makambako', 'Gharama ambazo hazijalipwa — Mkuki Energies Makambako: '],
  ['Kasumbalesa Transit Desk wamebakiwa na dola ngapi', 'Salio la Kasumbalesa Transit Desk · USD: USD '],
  ['magari gani hayana dereva', 'Lori bila dereva: '],
  ['Maombi ya diesel ambayo hayajaidhinishwa', 'Maombi ya diesel ambayo hayajaidhinishwa: '],
  ['payroll ya September ilikuwa shilingi ngapi', 'Mishahara — September '],
  ['pesa zilizotoka Benki ya Pwani jana', 'Miamala iliyotoka — Benki ya Pwani · jana: '],
  ['matumizi ya mwezi huu', 'Gharama — mwezi huu: '],
  ['gharama za September na October', 'Gharama:\n• September 2026: '],
  ['gharama za Februari mwaka jana', 'Gharama — February 2025: '],
  ['gharama za tarehe 27 hadi 3', 'Gharama — 2026-11-27 – 2026-12-03: '],
  ['gharama za tarehe 11 hadi 15 mwezi jana', 'Gharama — 2026-11-11 – 2026-11-15: '],
  ['gharama za mwezi jana tarehe 11 hadi 15', 'Gharama — 2026-11-11 – 2026-11-15: '],
  ['gharama za wiki iliyopita jumanne', 'Gharama — 2026-12-22: '],
  ['tasks on Tuesday last week', 'Kazi za kufanya ambazo hazijafanyika — 2026-12-22: '],
  ['gharama kuanzia 27 hadi 3', 'Gharama — 2026-11-27 – 2026-12-03: '],
  ['hali ya T 945 DU', 'Lori T 945 DUC · '],
  ['Fundi Truck Spares balance na order ambazo hazijalipwa', 'Salio la Fundi Truck Spares: '],
  // Without an amount, no money is booked.
  ['nipe mapato na matumizi ya mwezi huu', 'Faida — mwezi huu: '],
  ['revenue binafsi ya Mwajuma Athumani', '📊 Personal Revenue — Mwajuma Athumani — '],
  ['nipeleke kwenye gharama za mwezi', 'Sawa — nimefungua Monthly expenses.'],
  ['Open the invoice payments page', 'Sawa — nimefungua Invoices.\nNiulize'],
  // The reason for asking isn't part of the question.
  ['Nyota deni lao likoje, maana nataka kumpigia simu meneja wao', 'Invoice hazijalipwa — Nyota Fertilisers: '],
  ['invoice za tarehe 11 hadi 15 Oktoba', 'Invoice — 20'],
  ['salio la benki mwisho wa Septemba', 'Benki — 20'],
  ['Which trucks have no driver?', 'Lori bila dereva: '],
  // A question books nothing, even if it begins like an order.
  ['leo kuna balance transfer zozote kati ya suppliers', 'Balance transfers — leo: '],
  ['tumepokea malipo mangapi leo', 'Malipo yaliyopokelewa — leo: '],
  // "Which … has the most?" lists the largest first.
  ['mteja gani ana deni kubwa', 'Invoice hazijalipwa, kubwa zaidi:\n• Kopa Ridge Mining: '],
  ['gari gani inaleta faida kubwa mwezi huu', 'Faida — mwezi huu, kubwa zaidi:\n• T '],
  ['safari zipi zimeisha lakini bado hatujatoa invoice', 'Going/return bila invoice za safari zilizofungwa: '],
  // Words such as "without", "except" and "over" leave records out.
  ['matumizi ya mwezi huu bila diesel', 'Gharama bila za Diesel — mwezi huu: '],
  ['invoice ambazo hazijalipwa isipokuwa za Kopa Ridge', 'Invoice hazijalipwa — bila Kopa Ridge Mining: '],
  ['gharama za mwezi huu zilizozidi milioni tatu', 'Gharama — zaidi ya TZS 3,000,000 · '],
  ['nani anadaiwa zaidi ya dola 30000', 'Invoice hazijalipwa — zaidi ya USD 30,000: '],
  ['which truck brought in the most money, and who is its owner', 'Invoice, kubwa zaidi:\n• T '],
  ['magari yaliyo chini ya QIM TRANSPORT', 'Lori — QIM TRANSPORT: '],
  ['nani yupo Rusumo', 'Safari zilizo wazi — Rusumo: dereva Ibrahim Pallangyo · lori T 315 DXS\n'],
  ['lori ngapi ziko Kongo', 'Safari zilizo wazi — Congo: '],
  ['gari 229 iko wapi saa hii', 'Lori T 229 DFC\n'],
  ['nipe namba ya Fundi Truck Spares', 'Fundi Truck Spares:\n• Simu: '],
  ['malipo ya Rusumo Border Services', 'Miamala iliyotoka — Rusumo Border Services · '],
  ['ada za benki mwezi uliopita', 'Miamala ya ada — mwezi uliopita: '],
  ['safari 5 za faida kubwa', 'Faida ya safari zenye invoice na gharama: safari 5 · TZS '],
  ['mwezi gani tulipata faida kubwa mwaka huu', 'Faida — mwaka huu, kubwa zaidi:\n• '],
  ['magari yote ya Mariam Shayo yana bima?', 'Hati za bima — Mariam Shayo: 24\n• Zimeisha: '],
  ['bima ya T 221 DVF imebakiza siku ngapi', 'Hati za bima — T 221 DVF: inaisha '],
  ['wangapi wamevuka Kasumulu', 'Safari zilizo wazi, zilizovuka mpaka — Kasumulu: '],
  ['mteja gani yuko Kigali', 'Wateja — Kigali: 1\n• Umoja Relief Logistics · '],
  ['bei ya battery', 'Stock — Battery 200 Ah: bei TZS 410,000\n'],
  ['order ya mwisho ya Gurudumu Tyres ni ya nini', 'Order — Gurudumu Tyres: 2 × Tyre 12.00 R20\n'],
  // Kinds of costs that are only examples don't narrow the answer, and "waiting to unload" isn't "unloading".
  ['matumizi ya T 636 DEX mwezi huu, dizeli, posho, kila kitu', 'Gharama — T 636 DEX · mwezi huu: '],
  ['gari zimefika na zinasubiri kushusha Ndola', 'Safari zilizo wazi, ambazo hazijashusha — Ndola: 3 '],
  ['919 imevuka?', 'Safari zilizo wazi, zilizovuka mpaka — T 919 DBP: hakuna.\n\nSafari zilizo wazi — T 919 DBP: 1 '],
  ['tulihamisha dola ngapi kwenda shilingi tarehe 15?', 'Miamala ya uhamisho kati ya akaunti zetu — USD · '],
  ['Nipeleke kwenye supplier payments', 'Sawa — nimefungua Order Payments.\nNiulize'],
  ['Simu ya Mkuki Makambako', 'Mkuki Energies Makambako:\n• Simu: hakuna kwenye rekodi\n'],
  ['magari ya Nyota Fertilisers', 'Safari zilizo wazi — Nyota Fertilisers: '],
  ['Jana tuliandika invoice ngapi', 'Invoice — jana: 2 '],
  ['magari yanayosubiri kupangiwa kazi', 'Allocation board zinazosubiri kupangiwa'],
  [
    'Pwani Clearing statement ya sept na oct pdf',
    'Nita-export Invoice — Pwani Clearing & Forwarding — September 2026, October 2026 — ',
  ],
  // Every list can show averages, cover several records at once, and be searched by text or amount.
  [
    'mafuta ya kwenda Lubumbashi kwa trip moja kwa wastani ni sh ngapi',
    'Gharama za Diesel — Lubumbashi, wastani: TZS ',
  ],
  ['cheki kama HC-0335 na QT-0378 zina salio', 'Invoice — HC-0335 · QT-0378: 2 '],
  ['gari za Simba ziko ngapi', 'Lori — Simba: 36 · '],
  ['ile invoice ya 17.68m ya Twiga imelipwa?', 'Invoice — Twiga Tiles · 17.68m: 2 '],
  ['kati ya Simba Tembo na Nyati zipi nyingi', 'Lori — Simba · Tembo · Nyati, kubwa zaidi:\n• Simba: 36 '],
  // "Where are the Lubumbashi trucks?" asks about trucks on that route, not only those in the town.
  ['gari za Lubumbashi ziko wapi', 'Safari zilizo wazi — Lubumbashi: 14 '],
  ['when did Twiga Tiles last pay us', 'Malipo yaliyopokelewa — Twiga Tiles: 20'],
  ['wafanyakazi wangapi wana mikopo', 'Mikopo inayokatwa kwenye mishahara: '],
  ['hali ya fedha ya kampuni', 'Salio la benki: TZS '],
  [
    'selcom ina sh ngapi',
    'Salio la benki ya Selcom: TZS 38,450,000 inapatikana kwa malipo · TZS 38,600,000 kwenye vitabu',
  ],
  [
    'tumebakiza engine oil ngapi kwa sababu fundi anataka kufanya service kesho',
    'Stock — Engine oil 20 l: zimebaki 37\n',
  ],
  // Numbers of invoices, breakdowns and trucks may be written in different ways.
  ['0337 ni ya nani', 'Invoice HL-0337 · Mlima Steel & Pipes'],
  ['brk-102 ni nini', 'Ubovu ulioripotiwa — brk-102: 1\n'],
  ['dqv 816 iko wapi', 'Lori T 816 DQV\n'],
  [
    'namba ya akaunti ya harbo operations',
    'Salio la benki — HARBO LOGISTICS operations: akaunti 1\n• Benki ya Pwani · ',
  ],
  // Unpaid supplier bills are what the company owes.
  ["what's the total of unpaid supplier bills", 'Tunadaiwa na nani '],
  ['wateja gani hawajalipa kabisa mwezi huu', 'Malipo yaliyopokelewa — mwezi huu: hakuna kabisa kwa wateja '],
  ['mzigo wa Mlima wa Bujumbura upo border gani', 'Safari zilizo wazi, mpakani — Mlima Steel & Pipes · Bujumbura: 1 '],
  // If no truck is in the town, the answer lists those on their way there.
  ['Mwanza zipo ngapi', 'Safari zilizo wazi — Mwanza: 3 '],
  ['latra ya 355 na 948 mwisho lini', 'Hati za LATRA — T 355 DNJ · T 948 DHV: 3\n'],
  ['bima ya tela la 790', 'Hati za bima, za trailer — T 790 DAW: inaisha '],
  ['tuna madereva wangapi', 'Wafanyakazi madereva: 208\n'],
  ['wafanyakazi wapo wangapi jumla', 'Wafanyakazi: 586\n'],
  ['lori zilizokaa mpakani zaidi ya siku 3', 'Safari zilizo wazi, mpakani — zaidi ya siku 3: 2 '],
  ['malipo ya orders mwezi huu', 'Miamala ya orders — mwezi huu: '],
  ['withdraw zote za zaidi ya milioni kumi', 'Miamala iliyotolewa benki — zaidi ya TZS 10,000,000 · '],
  ['mkopo wa Hamisi Maro', 'Mkopo wa Hamisi Maro: umeidhinishwa, haujatolewa TZS 1,200,000\n'],
  ['safari 1243', 'Safari — 1243: 1 '],
  // The question comes at the end of a story.
  [
    'Kuna jamaa anaitwa Charles Minja wa Karanga Oils anataka kujua anadaiwa bei gani kwa invoice zote',
    'Invoice hazijalipwa — Karanga Oils: ',
  ],
  [
    'Nimeambiwa na dereva wa T 103 DQC kwamba gari limeharibika njiani, naomba uniambie liko wapi kwa sasa',
    'Lori T 103 DQC\n',
  ],
  [
    'nimekaa na mwenye T 504 DWS hapa, anataka kujua gari lake limetumia ngapi mwezi huu',
    'Gharama — T 504 DWS · mwezi huu: ',
  ],
  ['hv safina wamebakiza kulipa kiasi gan', 'Invoice hazijalipwa — Safina Cold Foods: '],
  // If a word has two meanings, the words around it decide.
  ['leo gari gani zinashusha', 'Safari zilizo wazi, zinazoshusha: '],
  ['leo gari gani zimeshusha', 'Safari zilizoshusha — leo: '],
  ['best truck last month', 'Faida — mwezi uliopita, kubwa zaidi:\n• T '],
  ['border clearance ya mwezi huu', 'Gharama za mpakani — mwezi huu: '],
  ['tulinunua nini wiki iliyopita', 'Order — wiki iliyopita: '],
  ['leo magari mangapi yametoka dar', 'Safari zilizoanza — Dar es Salaam · leo: '],
  ['statement ya Kopa Ridge kuanzia 1 Sept', 'Invoice — Kopa Ridge Mining · tangu 2026-09-01: '],
  ['jana lilikwama mpakani, sasa T 103 DQC liko wapi', 'Lori T 103 DQC\n'],
  ['nani amelipa jana au juzi', 'Malipo yaliyopokelewa — jana au juzi: '],
  ['hebu niangalizie kama kuna invoice ya Kopa Ridge ambayo haijalipwa', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ['list the trip costs we still owe Mpaka Clearing Agents', 'Gharama ambazo hazijalipwa — Mpaka Clearing Agents: '],
  ['nitajie lori zote ambazo bima zake zitaisha mwezi ujao', 'Hati za bima — mwezi ujao: '],
  ['inv hl 347 imelipwa?', 'Invoice HL-0347 · Twiga Tiles'],
  ['uniform za mwezi huu zimegharimu nini', 'Gharama za ofisi na yard — "uniform" · mwezi huu: '],
  // Remarks before or after the question are ignored.
  [
    "I'm meeting the bank manager tomorrow, what's the total across all accounts in shillings",
    'Salio la benki — TZS: ',
  ],
  ['magari yapi hayana latra halali? naogopa polisi wasije kutukamata', 'Hati za LATRA, zilizoisha: '],
  ['gari za Nyota ziko wapi niwajibu wateja wananisumbua', 'Safari zilizo wazi — Nyota Fertilisers: '],
  // A correction replaces what was said before it, and "right now" asks for the truck's present place.
  ['gharama za T 203... sorry T 202 DMW mwezi wa tisa', 'Gharama — T 202 DMW · September '],
  ['deni la Baobab Timber, sorry Karanga Oils', 'Invoice hazijalipwa — Karanga Oils: '],
  ['where is the truck with the broken brakes right now', 'Safari zilizo wazi — T 379 DMG: Iringa'],
  // These suggestions of the app start an upload. The same words with a month ask for costs.
  ['Statement ya invoice Twiga Tiles', 'Pakia statement ya invoice ya Twiga Tiles '],
  ['Expense file', 'Pakia faili ya Excel/PDF ya diesel/expenses '],
  ['Diesel expense', 'Pakia faili ya Excel/PDF ya diesel/expenses '],
  ['diesel expense mwezi huu', 'Gharama za Diesel — mwezi huu: '],
  // The company has no account at this bank.
  ['fungua bank statement NMB', 'Sawa — nimefungua Bank Accounts.\nTafuta: NMB\n'],
  ['salio la NMB', 'Kampuni haina akaunti ya NMB '],
  ['Salio la benk NMB?', 'Kampuni haina akaunti ya NMB '],
  // Customers get an account's details, which don't contain the balance. Only a statement does.
  ['Maelezo ya benk Kilimo USD', 'Nitatoa bank details PDF:'],
  ['bank statement Kilimo', 'Nita-export bank statement (na salio):'],
  ['open unpaid invoices', 'Sawa — nimefungua Invoices.\nChuja: hazijalipwa\n'],
  ['how can I see unpaid invoices', 'Unpaid invoices\n\n1. '],
  ['how do I add supplier balance', 'Balance transfer (supplier → supplier)\n\n1. '],
  ['malipo ya kulipa', 'Personal assistant — '],
  ['malipo gani yamelipwa leo', 'Malipo yaliyopokelewa — leo: '],
  ['check invoice Twiga Tiles', 'Invoice — Twiga Tiles: '],
  ['nilipe nini leo', 'Personal assistant — '],
  ['linganisha gharama ya mwezi huu na mwezi uliopita', 'Gharama:\n• mwezi uliopita: '],
  ['HC-0192, HL-0189 zimepost?', '📋 Ukaguzi wa invoice (2)\n'],
])('"%s" is understood', async (words, reply) => {
  const talk = startTalk('CEO');
  const { message } = await talk.says(words);
  expect(message.slice(0, reply.length)).toBe(reply);
  expect(talk.side.bookings).toEqual([]);
});

test.each([
  ['HC-0375 ni ya safari gani', ' · safari 1122'],
  ['T 945 DUC ni aina gani', ' · Tembo TX 440 · '],
  ['bima ya T 816 DQV ni ya kampuni gani', 'Imetolewa na Bima Salama Insurance'],
  ['Halima Omari yupo idara gani', ' · idara Office'],
  // Monthly expenses such as insurance count as spending, too.
  ['mwezi uliopita zimetumika hela ngapi', '\n\nJumla yote: TZS '],
  // Two drivers have this name.
  ['frank mfinanga simu yake', '• Simu: 0700341332\n• Lori: T 790 DAW'],
  // Not unloaded yet, so the answer adds the open trip.
  ['T 402 DAB imeshusha ndola?', ' T 402 DAB: hakuna.\n\nSafari zilizo wazi — T 402 DAB: 1 '],
  ['jana na leo balance transfers zipi zimefanyika', ' · Mizani Weighbridge Agents → Ulinzi Escort Services · '],
  ['Simba, Tembo na Nyati, malori mengi ni ya kampuni ipi', ', kubwa zaidi:\n• Simba: 36 '],
])('the answer to "%s" tells just that', async (words, told) => {
  expect((await startTalk('CEO').says(words)).message).toContain(told);
});

test('a file and a mail hold the invoices of whoever is named, and of nobody else', async () => {
  const talk = startTalk('Admin');
  const own = talk.side.records.invoices.filter(({ customer_name }) => customer_name === 'Twiga Tiles').length;
  expect((await talk.says('Toa invoice za Twiga Tiles excel')).message).toContain(` ${own} invoice row(s) `);
  await talk.says('Nitumie invoice za Twiga Tiles');
  expect((await talk.says('ndio')).message).toContain(` ${own} invoice row(s) `);
  // Two suppliers begin with this name. The file has their costs, not only two totals.
  expect((await talk.says('gharama za Mkuki mwezi uliopita excel')).message).toMatch(/ — \d{2,} mstari /);
});

test('how many invoices are paid also tells of those that were paid in part', async () => {
  const { message } = await startTalk('CEO').says('invoice zimelipwa ngapi');
  expect(message).toMatch(/^Invoice zilizolipwa: \d+ .*\n\nInvoice zilizolipwa sehemu: \d+ .*\n• Zimelipwa: /s);
});

test('figures of today never answer for another day, and a file holds the days that were named', async () => {
  const talk = startTalk('CEO');
  expect((await talk.says('What did we spend today?')).message).toMatch(/leo/);
  expect((await talk.says('What did we spend yesterday?')).answeredBy).toBe('request');
  expect((await talk.says('How many trips did we do last month?')).message).not.toContain(' mstari');
  expect((await talk.says('Export invoices za mwezi huu')).message).toMatch(/\(all, mwezi huu\)/);
});

test('a follow-up is about the truck that was spoken of, and only when it names nothing else', async () => {
  const talk = startTalk('CEO');
  await talk.says('Nani ni dereva wa T 103 DQC?');
  expect((await talk.says('mpigie dereva')).message).toContain('T 103 DQC');
  expect((await talk.says('na yuko wapi?')).message).toMatch(/^Lori T 103 DQC/);
  expect((await talk.says('Ofisi iko wapi?')).message).not.toContain('T 103 DQC');
});

test.each([
  ['Long due orders', 'hiyo tena'],
  ['Hati inaisha', 'Tena'],
])('%s, then "%s", gives the same answer', async (question, again) => {
  const talk = startTalk('CEO');
  const { message } = await talk.says(question);
  expect((await talk.says(again)).message).toBe(message);
});

test('"tena" (again) repeats answers, but makes no second schedule', async () => {
  const talk = startTalk('CEO');
  await talk.says('Kila Ijumaa nitumie unpaid invoices pdf');
  expect((await talk.says('tena')).message).not.toMatch(/^Ratiba imewekwa/);
});

test.each([
  ['Invoice za Kopa Ridge hazijalipwa', 'na Twiga Tiles?', 'Invoice hazijalipwa — Twiga Tiles: '],
  ['Order za Gurudumu hazijalipwa', 'na Kibaha?', 'Order hazijalipwa — Kibaha Tyre Centre: 5 '],
  ['Hali ya mteja Kopa Ridge', 'wamelipa lini?', 'Malipo yaliyopokelewa — Kopa Ridge Mining: '],
  ['gharama za diesel wiki hii', 'na wiki iliyopita?', 'Gharama za Diesel — wiki iliyopita: '],
  ['Salio la Gurudumu', 'Wateja', 'Sawa — nimefungua Customers.'],
  ['Diesel mwezi huu', 'kwa gari T 810 DVD peke yake', 'Gharama za Diesel — T 810 DVD · mwezi huu: '],
  ['gari za Mariam Shayo ni ngapi', 'ziko wapi', 'Safari zilizo wazi — Mariam Shayo: '],
  ['gari za Mariam Shayo ni ngapi', 'zipi haziko safarini', 'Lori bila safari — Mariam Shayo: '],
  ['tumeuza kiasi gani mwezi huu', 'linganisha na mwezi uliopita', 'Invoice:\n• mwezi uliopita: '],
  ['je tuna wateja wangapi', 'na suppliers', 'Suppliers: '],
  ['salio la Nuru Tunduma', 'wote wa mafuta kwa pamoja', 'Salio la suppliers wa mafuta: '],
  ['kuna gari karibu na Chalinze', 'na Morogoro', 'Safari zilizo wazi — Morogoro: '],
  ['T 876 iko wapi', 'DGX', 'Lori T 876 DGX\n'],
  ['T 876 iko wapi', 'ya pili', 'Lori T 876 DPT\n'],
  ['T 876 iko wapi', 'the first one', 'Lori T 876 DGX\n'],
  ['magari yaliyopo Kasumulu', 'yaliingia lini hapo', 'Safari zilizo wazi — Kasumulu: '],
  // "Tu" (only) narrows the previous answer.
  ['gharama za Rusumo Border mwezi huu', 'za gari 221 tu', 'Gharama — Rusumo Border Services · T 221 DVF · '],
  ['hati za COMESA zinazoisha mwezi ujao', 'za QIM tu', 'Hati za COMESA — QIM TRANSPORT · '],
  ['trip 1066 ni ya mteja gani', 'invoice yake je', 'Invoice — 1066: 1 '],
  ['gari gani ziko free', 'za HARBO tu', 'Lori bila safari — HARBO LOGISTICS · HARBO CARRIERS: '],
  ['T 919 DBP bado ipo Kasumulu?', 'tangu lini', 'Safari zilizo wazi — T 919 DBP: '],
  ['nini kimeisha stoo', 'kimebaki kingapi', 'Stock '],
  ['nani yupo Rusumo', 'anaenda wapi huyo', 'Lori T 315 DXS\n'],
  ['Invoice za Twiga Tiles', 'haya asante sana, tutaongea kesho', 'Sawa. '],
  // Follow-ups about the customer or company in the previous answer.
  ['mteja yupi ana deni kubwa kuliko wote', 'namba yake?', 'Kopa Ridge Mining:\n'],
  ['HL-0362 imelipwa?', 'ni ya mteja gani', 'Invoice HL-0362 · Baobab Timber'],
  ['invoice za HARBO LOGISTICS ambazo hazijalipwa', 'na QIM?', 'Invoice hazijalipwa — QIM TRANSPORT: '],
  // Follow-ups that change the ranking, choose one of the listed records, or ask about another item.
  ['which driver did the most trips last month?', 'and the least?', 'Safari — mwezi uliopita, ndogo zaidi:\n'],
  [
    'breakdown zipi bado ziko open',
    'ya engine ni gari ipi',
    'Ubovu ulioripotiwa ambao haujamalizika — "engine": lori T 221 DVF',
  ],
  ['Gari za QIM zilizoko safarini', 'zipi ziko border', 'Safari zilizo wazi, mpakani — QIM TRANSPORT: 2 '],
  ['oil ya engine imebaki ngapi stoo', 'tairi je', 'Stock ya matairi: 2 '],
  // A customer named in a message for the company's server can still be asked about.
  ['Boss wa Ziwa Grain amenipigia analalamika', 'anadaiwa bei gani', 'Invoice hazijalipwa — Ziwa Grain Millers: '],
  // A question about one person or truck is never answered with everybody's figures.
  ['owner wa T 945 DUC', 'ana gari ngapi', 'Lori — Kassim Kessy: '],
  ['safari zilizo wazi za Kigali', 'driver?', 'Safari zilizo wazi — Kigali: 3 '],
  ['T 103 DQC iko wapi', 'mteja?', 'Safari zilizo wazi — T 103 DQC: '],
  ['safari zilizo wazi', 'dereva wake namba', 'Sijapata jibu la swali hilo'],
  ['toa 2000000 fuel float', 'sio kutoa, ni topup mkuki makambako', 'Sijaelewa unachosahihisha'],
  ['nani ameomba advance', 'ya Halima ni ya nini', 'Maombi ya malipo ya advance — Halima Omari: School fees\n'],
  ['tairi zipo ngapi stoo', 'bei ya 315?', 'Stock ya matairi — "315": zimebaki 5 · bei TZS 720,000\n'],
  // A follow-up changes or adds one part of the previous question. The tyre size "315" doesn't apply to the oil filter.
  [
    'malipo ya Mto Copper mwezi huu',
    'yameingia account gani',
    'Malipo yaliyopokelewa — Mto Copper Traders · mwezi huu: ',
  ],
  [
    'tumelipa road toll kiasi gani mwezi uliopita',
    'gari gani imelipa zaidi',
    'Gharama za toll — mwezi uliopita, kubwa',
  ],
  ['order ya tairi 315 ni bei gani', 'na oil filter', 'Order — Oil filter: '],
  ['madeni ya zaidi ya siku 30', 'invoice ngapi', 'Invoice hazijalipwa — zaidi ya siku 30: '],
  ['invoice ya mwisho ya Safina ni namba ngapi', 'imelipwa?', 'Invoice HC-0364 · Safina Cold Foods'],
  ['faida ya T 229 DFC mwezi uliopita', 'gharama zake zilikuwa nini', 'Gharama — T 229 DFC · mwezi uliopita: '],
  // The direction, month or kind of the previous question stays.
  ['safari za kwenda Lubumbashi', 'Lilongwe', 'Safari zilizo wazi — Lilongwe: 2 '],
  ['invoice za Jengo mwezi huu', 'wamelipa ngapi', 'Malipo yaliyopokelewa — Jengo Cement Works · mwezi huu: '],
  ['mdhamini wa Juma Mwinyi ni nani', 'namba yake', 'Wadhamini — Juma Mwinyi: 1\n'],
  ['magari yaliyopo Chalinze', 'ngapi zinaenda Mwanza kati ya hizo', 'Safari zilizo wazi — Chalinze · Mwanza: 2 '],
  ['deni la Twiga', 'sio la Twiga, la Mlima', 'Invoice hazijalipwa — Mlima Steel & Pipes: '],
  ['salio la Rusumo Border kwa dola', 'na shilingi', 'Salio la Rusumo Border Services · TZS: '],
  ['deni la Twiga', 'sawa boss', 'Sawa. '],
  ['gharama za jana', 'diesel peke yake', 'Gharama za Diesel — jana: '],
  ['safari namba 1217', 'dereva anaitwa nani na namba ya gari', 'Safari — 1217: dereva Amani Kessy · lori T 952 DZX\n'],
  ['invoice HC-0333', 'mteja ni nani na namba yake ya simu', 'Invoice HC-0333 · Ziwa Grain Millers'],
  // Follow-ups that exclude something, ask for the rest, or ask for the second place.
  ['gharama za mwezi uliopita', 'ukitoa diesel', 'Gharama bila za Diesel — mwezi uliopita: '],
  ['mishahara ya mwezi uliopita', 'bado ngapi', 'Mishahara ambayo haijalipwa — mwezi uliopita: '],
  ['Gari T 457 DRK lina safari sasa?', 'safari yake ya mwisho ilikwenda wapi', 'Safari — T 457 DRK: '],
  ['who owes us the most', 'and who comes second?', 'Invoice hazijalipwa, kubwa zaidi (ya 2):\n• Mlima Steel'],
  ['salio la qim collections', 'na ile ya dola?', 'Salio la benki — QIM TRANSPORT · USD: USD '],
  ['safari 1066 ipo hatua gani', 'mteja', 'Safari — 1066: mteja Jengo Cement Works'],
  ['safari 1066 ipo hatua gani', 'mteja ameshalipa?', 'Sijapata jibu la swali hilo'],
  ['Twiga Tiles', 'wanadaiwa nini', 'Invoice hazijalipwa — Twiga Tiles: '],
  // Follow-ups that choose one of the listed requests, only the trips there, or a second truck to compare.
  ['diesel requests zinazosubiri', 'ile ya Thomas Kapinga ni lita ngapi', 'Maombi ya diesel yanayosubiri — Thomas'],
  ['gari za Lubumbashi', 'toa zinazorudi, nataka zinazoenda tu', 'Safari zilizo wazi — Lubumbashi: 8 '],
  ['gharama za T 636 DEX mwezi huu', 'linganisha na T 504 DWS', 'Gharama — T 636 DEX · T 504 DWS · mwezi huu: '],
  // Questions that only the company's server can answer.
  ['gari ngapi zipo safarini', 'zina trela?', 'Sijapata jibu la swali hilo'],
  ['rais wa Kenya ni nani', 'na Uganda?', 'Sijapata jibu la swali hilo'],
  ['nieleze tofauti ya CIF na FOB', 'ipi nzuri kwa mnunuzi mdogo', 'Sijapata jibu la swali hilo'],
  // A remark isn't an order, and a mail that continues the previous request needs a yes.
  ['magari yaliyopo Tunduma', 'ya wateja gani', 'Safari zilizo wazi — Tunduma: mteja '],
  ['Nitumie invoice za Twiga Tiles', 'hiyo nimeipata', 'Sawa. '],
  [
    'Nitumie invoice za Twiga Tiles',
    'na za Baobab',
    'Nitatumia barua pepe invoice list:\nFilter: all, Baobab Timber\n',
  ],
  // "Which trailer?" takes its truck from the previous question.
  ['T 103 DQC iko wapi', 'trela gani', 'Lori — T 103 DQC: trailer '],
  ['deni la Twiga Tiles', 'malipo ya mwisho', 'Malipo yaliyopokelewa — Twiga Tiles: '],
  ['salio la Fuel float', 'Na NMB?', 'Kampuni haina akaunti ya NMB '],
  ['salio la benk NMB', 'na Kilimo?', 'Salio la benki — Kilimo Savings Bank: '],
  ['T 103 DQC iko wapi', 'hiyo tena', 'Lori T 103 DQC\n'],
])('after "%s", "%s" is understood', async (before, words, reply) => {
  const talk = startTalk('CEO');
  await talk.says(before);
  const sent = talk.side.bookings.length;
  const { message } = await talk.says(words);
  expect(message.slice(0, reply.length)).toBe(reply);
  expect(talk.side.bookings).toHaveLength(sent);
});

test('a whole question gets the answer of a new chat, whatever was asked before it', async () => {
  const side = createSide('live');
  const talks = [];
  for (const before of [
    'salio la Fuel float',
    'HL-0362 imelipwa?',
    'T 103 DQC iko wapi',
    'safari za kwenda Lubumbashi',
    'gharama za diesel mwezi uliopita',
    'Invoice za Twiga Tiles hazijalipwa',
  ]) {
    const talk = startTalk('CEO', side);
    await talk.says(before);
    talks.push({ before, talk, session: talk.session() });
  }
  for (const words of [
    'how many trucks do we have',
    'wafanyakazi wangapi',
    'tuna wateja wangapi',
    'invoice ngapi hazijalipwa',
    'nani anadaiwa zaidi',
    'mteja gani ana deni kubwa',
    'which trucks have no driver',
    'gari gani ziko free',
    'magari yaliyochelewa',
    'hati zinazoisha',
    'bima zinazoisha mwezi huu',
    'diesel requests zinazosubiri',
    'order ambazo hazijalipwa',
    'gharama ambazo hazijalipwa mwezi uliopita',
    'malipo ya leo',
    'salio la benki',
    'faida ya mwezi huu',
    'mishahara ya mwezi huu',
    'HL-0359 imelipwa?',
    // Suggestions that the app offers.
    'Nisaidie leo',
    'hati inaisha',
    'Fungua menu',
  ]) {
    const { message } = await startTalk('CEO', side).says(words);
    for (const { before, talk, session } of talks) {
      talk.hold(session);
      expect([before, words, (await talk.says(words)).message]).toEqual([before, words, message]);
    }
  }
});

test('what leaves a word unexplained goes to the server as it was typed', async () => {
  const talk = startTalk('CEO');
  for (const words of [
    'anadaiwa kiasi gani',
    'driver?',
    'faida ya mwakani',
    'magari yanayokarabatiwa Tunduma',
    'orders zilizofutwa mwezi huu',
    'order zilizolipwa leo',
    'Dereva amelipwa posho?',
    'gharama za diesel bila T 103 DQC',
    'madereva wasio na gari',
    'speed ya T 103 DQC',
    'kuna mteja anaomba punguzo kwa safari zote, nikubali',
    'Congo wanatumia hela gani',
    'nani mfanyakazi bora',
    'What will the weather be like in Tunduma tomorrow?',
    'Can you suggest a slogan for a fuel station?',
    'Lori zetu zina rangi gani?',
    'Lori ngapi ni nyekundu?',
    'How much VAT is on HL-0382?',
    'Mambo ya kuzingatia kabla ya kusaini mkataba wa mwaka mzima na mteja mkubwa ni yapi?',
    'tunaweza kupata faida safari za Kigali kwa bei ya diesel ya sasa, au bora tupunguze magari huko?',
    'deni la Mlima limepungua',
    'andika tangazo la kazi ya fundi wa magari makubwa',
    'tafsiri kwa kifaransa: mzigo wako umevuka mpaka leo',
    'cheapest diesel price right now, which station',
    'rafiki yangu ananiuzia lori kwa milioni 85, ina km laki saba, unaona ni bei nzuri',
  ]) {
    await talk.says(words);
    expect(talk.session().conversationMemory.lastActionKind).toBe('ask_question');
  }
});

test('a word that hardly changes the question is left out, and named', async () => {
  const talk = startTalk('Accountant');
  for (const [words, told, untaken] of [
    ['which bank holds the QIM collections account', 'Salio la benki — QIM TRANSPORT collections: ', '"holds"'],
    ['Which supplier sold us diesel last month', 'Gharama za Diesel — mwezi uliopita: ', '"sold"'],
  ] as const) {
    const { message } = await talk.says(words);
    expect(message.startsWith(told)).toBe(true);
    expect(message.endsWith(`\n\nSijazingatia: ${untaken}.`)).toBe(true);
  }
});

test('a question goes on with those before it, and with what was left of them', async () => {
  const talk = startTalk('CEO');
  for (const [words, told] of [
    ['safari za kwenda Lubumbashi', 'Safari zilizo wazi — Lubumbashi: 8 '],
    ['ngapi zimefika', 'Safari zilizo wazi, zilizofika — Lubumbashi: 1 '],
    ['nyingine ziko wapi', 'Safari zilizo wazi, bila zilizofika — Lubumbashi: 7 '],
    ['mafuta ya mwezi huu', 'Gharama za Diesel — mwezi huu: '],
    ['mwezi uliopita?', 'Gharama za Diesel — mwezi uliopita: '],
    ['tofauti', 'Gharama za Diesel:\n• mwezi '],
  ] as const) {
    expect((await talk.says(words)).message.slice(0, told.length)).toBe(told);
  }
});

test('"Futa ratiba" shows which there are, and its number takes one away', async () => {
  const talk = startTalk('CEO');
  await talk.says('Kila Ijumaa nitumie unpaid invoices pdf');
  const before = (await talk.says('Ratiba zangu')).message;
  expect((await talk.says('Futa ratiba')).message).toBe(before);
  await talk.says('Kila Jumatatu nitumie wateja csv');
  expect((await talk.says('Futa ratiba 1')).message).toMatch(/^Ratiba imefutwa: Kila jumatatu 8:00/);
});

test('whoever works on the road is answered like everybody, but hears of no money', async () => {
  const talk = startTalk('Tracking');
  expect((await talk.says('magari yaliyoko Tunduma border')).message).toMatch(
    /^Safari zilizo wazi, mpakani — Tunduma: /,
  );
  expect((await talk.says('salio la benki')).message).toBe('Taarifa za fedha zinapatikana kwa Admin / Ops tu.');
  // These words can also be about money, but here they aren't.
  for (const words of ['magari yaliyoingia leo', 'tairi za T 810 DVD']) {
    expect((await talk.says(words)).answeredBy).toBe('request');
  }
  expect((await startTalk('Clerk').says('mishahara ya mwezi huu')).message).toMatch(/^Mshahara wako — /);
  expect((await startTalk('HR Manager').says('advance zilizoombwa ni ngapi')).message).toMatch(
    /^Maombi .* ya advance: /,
  );
});

test('HR asks who works as what, on which terms, and what somebody earns and owes', async () => {
  const talk = startTalk('HR Manager');
  const { employees, loans } = talk.side.records.hr;
  const working = employees.filter(({ employment_status: status }) => /^(?:active|suspended)$/.test(status));
  const [loan] = loans;
  const debtor = employees.find(({ id }) => id === loan?.employeeId)?.full_name ?? '';
  const guards = working.filter(({ job_title: job }) => job === 'Guard');
  const temporary = working.filter(({ employment_type: terms }) => terms === 'contract');
  expect((await talk.says('walinzi wako wangapi')).message).toContain(`Guard: ${guards.length}\n`);
  expect((await talk.says('staff on temporary contracts')).message).toContain(`wa mkataba: ${temporary.length}\n`);
  expect((await talk.says(`mshahara wa ${debtor}`)).message).toMatch(
    /Mshahara kwa mwezi TZS [\d,]+ · makato: mkopo TZS/,
  );
  expect((await talk.says('ana mkopo?')).message).toContain(`Mkopo wa ${debtor}: bado TZS`);
  expect((await talk.says('kodi ya ofisi imelipwa?')).message).toContain(' · RENT OFFICE · TZS 1,800,000 · ');
  expect((await talk.says('likizo ya Peter Chacha')).message).toMatch(
    /^Likizo — Peter Chacha: 1\n.* siku 21 · anarudi /,
  );
  // The server lists leave for one employee at a time, so "none" would be wrong.
  expect((await talk.says('nani yuko likizo leo')).message).not.toContain('hakuna');
  const { message } = await talk.says('nani analipwa mshahara mkubwa zaidi');
  const earned = [...message.matchAll(/• .+?: TZS ([\d,]+)/g)].map(([, due = '']) => Number(due.replaceAll(',', '')));
  expect(earned.length).toBeGreaterThan(1);
  expect(earned).toEqual(earned.toSorted((a, b) => b - a));
});

test('a number and a month within a recorded name limit nothing', async () => {
  const talk = startTalk('Accountant');
  const { suppliers, owners } = talk.side.records;
  Object.assign(suppliers[4] ?? {}, { supplier_name: 'Tatu Bora Transport' });
  Object.assign(owners[1] ?? {}, { full_name: 'Asha Machi' });
  expect((await talk.says('salio la Tatu Bora Transport')).message).toMatch(/^Salio la Tatu Bora Transport: TZS/);
  expect((await talk.says('gari za Asha Machi ni ngapi')).message).toMatch(/^Lori — Asha Machi: /);
});
