import { NOT_CHANGED } from '@/assistant/requests/by-hand/recordChange';
import { businessDay } from '@/core/time/businessTime';
import { createSide } from '../../../review-service/side';
import { startTalk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

/** Questions write nothing, so all are asked of the same books. */
const books = createSide('live');

const LATER = '(Inatekelezwa ukifungua HARBO Assistant kwa wakati huo.)';

test('days that are named once are those of all that is listed with them', async () => {
  const { message } = await startTalk('CEO', books).says('summary of yesterday, trips, money in and money out');
  for (const title of ['Safari — jana: ', 'Malipo yaliyopokelewa — jana: ', 'Miamala iliyotoka — jana: '])
    expect(message).toContain(title);
});

test('trips that have ended were offloaded on their day', async () => {
  const { message } = await startTalk('CEO', books).says('mizigo mingapi imeshushwa mwezi uliopita');
  expect(message).toMatch(/^Safari zilizoshusha — mwezi uliopita: \d/);
});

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
  [
    'every friday 4pm email list ya papers zinazoexpire kwa godfrey@harbo.example',
    `Ratiba imewekwa: Kila ijumaa 16:00\nAmri: "email list ya papers zinazoexpire kwa godfrey@harbo.example"\n${LATER}\nBarua pepe natuma kwenye mailbox ya kampuni tu`,
  ],
  ['mteja mkubwa wa mwezi', 'Invoice — mwezi huu, kubwa zaidi:'],
  // Whatever is asked beside it, all that was asked is told, and in its days.
  ['madeni ya mafuta kwa kila supplier tangu jana', 'Gharama za Diesel, ambazo hazijalipwa — tangu '],
  ['invoice zote za mwezi uliopita kwa kampuni zote tatu', 'Invoice — mwezi uliopita: '],
  ['how is this month compared to last month', 'Faida:\n• mwezi uliopita: '],
  ['what took the most money this month', 'Gharama — mwezi huu, kubwa zaidi:\n• Diesel: '],
  ['compare expenses of november and december by type, i think repairs went up', 'Gharama:\n• November 2026: '],
  ['which truck has been out the longest', 'Safari zilizo wazi, ya zamani zaidi:\n• T 506 DAK '],
  ['leo gari zinaloading wapi', 'Safari zilizo wazi, zinazopakia: '],
  ['nipe list ya trucks zilizo free leo, natafuta mbili za kupakia kesho asubuhi', 'Lori bila safari — leo: '],
  ['gari zipi zinaingia Dar leo au kesho', 'Safari zilizo wazi, ambazo hazijafika, zilizoanza — Dar es Salaam: '],
  ['huwa tunatoa lita ngapi za diesel trip ya Mbeya', 'Gharama za Diesel — Mbeya, wastani: TZS '],
  ['Jackson Shirima amefanya safari ngapi', 'Safari — Jackson Shirima · hadi leo: '],
  ['how many people work for us?', 'Wafanyakazi: '],
  // What carrying a load costs, the invoices of that road tell.
  ['bei ya kupeleka mzigo Kigali ni ngapi', 'Invoice — Kigali, wastani: USD '],
  ['what do we normally charge for a load to Lusaka', 'Invoice — Lusaka, wastani: USD '],
  ['mileage za madereva ambazo hazijaidhinishwa', 'Mileage za madereva ambazo hazijaidhinishwa: '],
  ['dola 6,800 ni shilingi ngapi', 'USD 6,800 ni kama TZS '],
  ['magari yaliyolala bila kazi zaidi ya wiki moja', 'Lori zisizo na safari — zaidi ya wiki 1: '],
  ['Mkopo au advance ya Juma Mwinyi ipo?', 'Mkopo wa Juma Mwinyi: bado TZS '],
  ['Tukiacha Kopa, wateja wengine wote wanadaiwa ngapi?', 'Invoice hazijalipwa — bila Kopa Ridge Mining: '],
  ['tairi za T 504 DWS ni za kampuni gani', 'Matairi — T 504 DWS: '],
  ['wakala wetu wa mpaka Kasumbalesa ni nani', 'Suppliers wa mpakani — Kasumbalesa: '],
  // What customers of a town owe is theirs, whatever road it was for.
  ['Wateja wa Lubumbashi wana deni kiasi gani', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ['Salum Macha tunamdai au anatudai', 'Salum Macha: '],
  ['ni madereva gani wanasubiri safari', 'Madereva bila safari: '],
  ['magari yanayoweza kubeba mzigo leo', 'Lori bila safari — leo: '],
  ['how many trucks are just parked without a trip today', 'Lori zisizo na safari: '],
  ['Kutoka Dar hadi Mwanza ni siku ngapi', 'Safari — Dar es Salaam · Mwanza, wastani: siku '],
  ['Tuma kwa Grace ripoti ya salio la akaunti zote', 'Salio la benki: TZS '],
  // What others got is no answer.
  ['TRA tumelipa kiasi gani mwezi huu', 'Sijapata jibu la swali hilo'],
  ['hela iliyoingia CRDB leo', 'Sijapata '],
  ['karatasi za trela T 219 EBL', 'Hati — T 219 EBL: '],
  ['Nipe hali ya akaunti zote', 'Salio la benki: TZS '],
  ['wateja waliochelewa kulipa zaidi ya siku 30', 'Invoice hazijalipwa — zaidi ya siku 30: '],
  // What somebody will do with the answer chooses nothing of it, unless he says which of them he wants.
  [
    'gari gani ziko ndola saizi, kuna mteja ana mzigo wa kurudi dar kesho asubuhi anataka gari moja',
    'Safari zilizo wazi — Ndola: 4 ',
  ],
  ['customer payments since monday, im doing the bank reconciliation', 'Malipo yaliyopokelewa — tangu '],
  [
    'unpaid invoices of umoja relief, boss anataka zile za dola',
    'Invoice hazijalipwa — Umoja Relief Logistics · USD: ',
  ],
  // What hasn't been paid is asked for, and orders no payment.
  [
    'i need jengo cement invoices that have not been paid at all since november',
    'Invoice hazijalipwa, bila zilizolipwa sehemu — Jengo Cement Works · tangu ',
  ],
  // Who still loads today did so yesterday, too.
  ['who loaded yesterday', 'Safari zilizopakia — jana: 5 '],
  ['nipe list ya suppliers wanaotudai anzia mwenye deni kubwa', 'Tunadaiwa na suppliers, kubwa zaidi:'],
  // Beside one of our companies, QIM is another, and no supplier.
  [
    'harbo carriers na qim nani ameingiza zaidi mwezi huu',
    'Invoice — HARBO CARRIERS · QIM TRANSPORT · mwezi huu, kubwa ',
  ],
  ['matumizi yaliyoingizwa jana', 'Gharama — jana: '],
  [
    'mafuta ya mwezi huu ni sh ngapi ukilinganisha na mwezi uliopita na tofauti ni kiasi gani',
    'Gharama za Diesel:\n• mwezi uliopita: ',
  ],
  ['dola leo ni sh ngapi benki', 'Bei ya leo ya benki haiko kwenye mfumo. Dola moja ni TZS '],
  ['which route costs the most?', 'Gharama — siku 30 zilizopita, kubwa zaidi:\n• Dar es Salaam → '],
  ['Nani hajatuma location leo?', 'Lori / routes '],
  ['route gani inalipa vizuri?', 'Invoice, kubwa zaidi:\n• Dar es Salaam → '],
  ['gari gani inalipa vizuri?', 'Faida, kubwa zaidi:'],
  ['imeingia nini leo', 'Malipo yaliyopokelewa — leo'],
  ['clients behind on payment', 'Tunaowadai (invoice hazijalipwa '],
  ['compare diesel per supplier this month', 'Gharama za Diesel — mwezi huu: '],
  ['any trucks due in dar today or tomorrow', 'Safari zilizo wazi, ambazo hazijafika, zilizoanza — Dar es Salaam: '],
  ['supplier gani anachukua pesa nyingi zaidi mwezi huu', 'Miamala iliyotoka, ya suppliers — mwezi huu, kubwa zaidi:'],
  ['stoo kuna oili kiasi gani kwa sasa', 'Stock — Engine oil 20 l · Oil filter: '],
  ['kwenye invoices zetu tunatumia rate gani', 'Dola moja ni TZS '],
  ['dola leo inauzwa sh ngapi bank', 'Bei ya leo ya benki haiko kwenye mfumo. Dola moja ni TZS '],
  ['kuna balance transfer yoyote haijaidhinishwa?', 'Maombi ya malipo ambayo hayajaidhinishwa, ya uhamisho '],
  ['which owners asked for money and we have not paid them yet', 'Maombi ya malipo ya wamiliki, ambayo hayajalipwa: '],
  ['Are Twiga Tiles good payers?', 'Hulipa baada ya muda gani'],
  ['trucks at border, total debt of customers', 'Safari zilizo wazi, mpakani: '],
  ['did Kopa Ridge pay the Ndola one?', 'Invoice — Kopa Ridge Mining · Ndola: '],
  ['SO ngapi hazijalipwa', 'Unpaid orders by registration name'],
  ['which ones belong to Abdallah Athumani', 'Lori — Abdallah Athumani: '],
  ['nisaidie kidogo, boss anataka aging ya wateja', 'Invoice hazijalipwa: '],
  // Whoever numbers what he wants asks for each by itself.
  ['need: 1) unpaid orders 2) trucks at the border. quick pls', 'Unpaid orders by registration name'],
  // Both halves ask: the first is no story.
  ['T 229 DFC imevuka mpaka, na bima yake iko sawa?', 'Safari zilizo wazi, zilizovuka mpaka — T 229 DFC: '],
  // "Then" is a time here, and no second request.
  ["which truck papers will be expired by then, that aren't already?", 'Sijapata jibu la swali hilo'],
  ['which customer gave us more work in December than in November?', 'Safari:\n• November 2026: '],
  [
    'petty cash ya Tunduma imebaki ngapi kweli? jana tumetoa posho ya dereva pale',
    'Salio la benki — Petty cash Tunduma: akaunti 1 · TZS 800,000',
  ],
  ['T 221 DVF ishaanza safari ya kurudi?', 'Safari zilizo wazi — T 221 DVF: Kigali (Loading, '],
  ['Order zipi hazijalipwa?', 'Unpaid orders by registration name'],
  ['Naweza kulipa Kibaha Tyre Centre 500,000 leo?', 'Inatosha: itabaki TZS '],
  ['Staff activity leo', 'Ukaguzi — shughuli'],
  // Courtesies and roundabout ways of English change nothing of what is asked.
  [
    "Hi there, hope you're well. Would you mind telling me what Umoja Relief owes us in dollars?",
    'Invoice hazijalipwa — Umoja Relief Logistics · USD: ',
  ],
  ['I was wondering if you could show me the unpaid invoices of Baobab.', 'Invoice hazijalipwa — Baobab Timber: '],
  ['Is T 899 DDC available for a trip to Arusha?', 'Lori — T 899 DDC: 1\n'],
  ['Do we still have money with Rusumo Border Services?', 'Salio la Rusumo Border Services: '],
  ['what day did T 315 get to rusumo', 'Safari zilizo wazi — T 315: Rusumo 20'],
  ['Show me costs that have no category.', 'Gharama bila aina: '],
  // Times as English names them
  ['payments over the last couple of weeks', 'Miamala — wiki 2 zilizopita: '],
  ['expenses in the second half of November 2026', 'Gharama — 2026-11-16 – 2026-11-30'],
  // What nobody has done yet, English says in many ways.
  ["Which trucks haven't left yet?", 'Safari zilizo wazi, zinazopakia: '],
  ['which trailers arent attached to a truck', 'Trailer bila lori: '],
  ["Which suppliers haven't been paid?", 'Tunadaiwa na suppliers: '],
  ['I need the trips that were never billed', 'Going/return bila invoice'],
  ['Ongeza mteja mpya', 'Nimefungua Customers. Tumia kitufe'],
  [
    'Ongeza mteja mpya Magari Spares',
    'Nitaunda mteja (customer) mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: Magari Spares\n',
  ],
  [
    'sajili mteja twiga tile ltd',
    'Nitaunda mteja (customer) mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: twiga tile ltd\n⚠ Kwenye mfumo yupo Twiga Tiles.',
  ],
  ['Nipe invoice HC-0193 pdf', 'Sawa — nimefungua Invoices.\nTafuta: HC-0193'],
  ['take me to the trucks page, I want to edit the trailer of 402', 'Sawa — nimefungua Trucks.\nTafuta: T 402 DAB\n'],
  ['futa mteja Twiga Tiles hatufanyi nao kazi tena', 'Nimefungua Customers. Tafuta: Twiga Tiles.'],
  [
    'Tuma email ya kuwakumbusha Mto Copper kulipa deni lao, lugha iwe ya heshima',
    'Ujumbe kwa watu wengine siandiki wala situmi',
  ],
  // What nobody does here is said, and its record opened: a phone number is no money.
  [
    'Karanga Oils wamebadilisha simu, weka hii mpya +265 991 440 723',
    `${NOT_CHANGED} Nimefungua Customers. Tafuta: Karanga Oils.`,
  ],
  [
    'T 329 DLR haina dereva, mpangie Fatuma Chuwa kuanzia kesho',
    `${NOT_CHANGED} Nimefungua Trucks. Tafuta: T 329 DLR.`,
  ],
  ['Muunganishe dereva Bakari Urio na lori T 676 DLG', `${NOT_CHANGED} Nimefungua Trucks. Tafuta: T 676 DLG.`],
  ['badilisha bei ya invoice HL-0359 iwe 5000', `${NOT_CHANGED} Nimefungua Invoices. Tafuta: HL-0359.`],
  ['nataka kuingiza safari mpya nipeleke sehemu yake', 'Nimefungua Trips. Tumia kitufe'],
  ['Ukiona T 810 DVD imevuka Kasumbalesa niambie', 'Siwezi kufuatilia na kukujulisha baadaye'],
  [
    'Please email Jengo Cement Works their statement, accounts@jengo.example. They have been asking',
    'Barua pepe natuma kwenye mailbox ya kampuni tu',
  ],
  ['invoce hazijalpwa', 'Invoice hazijalipwa: '],
  ['Nipe list ya trucks zinazosubiri mzigo', 'Magari yanayoweza kupakiwa'],
  ['Nimepokea malipo kutoka Kopa Ridge 5,000,000', 'Rekodi malipo ya invoice.'],
  ['magari gani yamechelewa', 'Safari zilizo wazi, siku 7 au zaidi: '],
  ['T 103 iko wapi?', 'Lori 2 zinafanana na "T 103". Chagua moja:\n• T 103 '],
  ['Ripoti ya truck owner Mariam Shayo', 'Nita-export truck owner report:\nOwner: Mariam Shayo\n'],
  ['report ya truck owner Esther Swai oct pdf', 'Truck owner report exported for Esther Swai, October 2026 (PDF).'],
  ['kila tarehe 1 nitumie monthly expenses ambazo hazijalipwa, iwe excel', 'Ratiba kama hiyo siwezi kuiweka'],
  ['Onyesha expenses za T103DQC', 'Gharama — T103DQC: '],
  ['Send me unpaid invoices to my email', 'Nitatumia barua pepe invoice list:\nFilter: unpaid\n'],
  ['Nani anatudai? Na nani tunamdai?', 'Amri nyingi — nafanya hatua kwa hatua:\n\n\n\nHatua 1/2: Nani anatudai?'],
  ['Unpaid invoices for Kopa Ridge', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  // Who mends a truck by contract is paid each month.
  [
    'nani anafanya service ya T 945 DUC?',
    'Monthly expenses za service contract — T 945 DUC: supplier Iringa Roadside Garage',
  ],
  ['magari yapi yanahitaji matengenezo', 'Ubovu ulioripotiwa'],
  ['service contract zipi bado', 'Monthly expenses za service contract, ambazo hazijalipwa: '],
  // Who is named is the one whose figures are told, however hastily it was written.
  ['Tunamdai Twiga Tiles kiasi gani', 'Invoice hazijalipwa — Twiga Tiles: '],
  ['Karanga wa Lilongwe wanadaiwa ngapi', 'Invoice hazijalipwa — Karanga Oils: '],
  ['Karanga bado wanadai kiasi gani', 'Invoice hazijalipwa — Karanga Oils: '],
  ['nipe list yetu ya Safina', 'Invoice hazijalipwa — Safina Cold Foods: '],
  ['Safina ya Zambia wana deni?', 'Invoice hazijalipwa — Safina Cold Foods: '],
  ['mteja wa T 742 DZG anadaiwa kiasi gani', 'Invoice hazijalipwa — Pwani Clearing & Forwarding: '],
  ['Kibaha Tyre Centre tumenunua kwao mara ngapi na jumla ni bei gani?', 'Order — Kibaha Tyre Centre: '],
  ['Bima Salama tumelipa za magari gani', 'Monthly expenses zilizolipwa — Bima Salama Insurance: '],
  ['Je 0357 ya Kopa imeshalipwa yote au bado?', 'Invoice HL-0357 · Kopa Ridge Mining'],
  ['list unpaid invoices of 6,800 dollars', 'Invoice hazijalipwa — 6,800 dollars: '],
  ['Gurudumu wanatudai kiasi gani', 'Tunadaiwa na Gurudumu Tyres:'],
  ['Harbo Logistics au QIM, ipi ina gari nyingi zaidi', 'Lori — HARBO LOGISTICS · QIM TRANSPORT, kubwa zaidi:\n• QIM'],
  ['Kassim Kessy ni dereva wetu au ana magari?', '"Kassim Kessy" ni yupi?\n• Kassim Kessy (mmiliki)'],
  ['Invoce ya kopa rige ambazo hazjalipwa', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ['vipi Kopa Ridge wamelipa?', 'Malipo yaliyopokelewa — Kopa Ridge Mining: '],
  ['t810dvd iko wap', 'Lori T 810 DVD\n'],
  ['Nipeleke kwenye invoices', 'Sawa — nimefungua Invoices.\nNiulize'],
  ['Siioni kwenye menu ya simu yangu, nionyeshe ukurasa wa invoices', 'Sawa — nimefungua Invoices.\nNiulize'],
  [
    'ongeza supplier Kihesa Auto Garage, gereji, Iringa, simu 0713440265, TIN 118206943',
    'Nitaunda supplier mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: Kihesa Auto Garage\n• Aina: Garage\n• Simu: 0713440265\n• Mahali: Iringa\n',
  ],
  // However hastily, politely or at length somebody asks.
  ['naoma lsit ya invoce za mlima stel ambazo hazjalipwa', 'Invoice hazijalipwa — Mlima Steel & Pipes: '],
  ['kuna gharama ambazo hazijawekewa aina?', 'Gharama bila aina: '],
  ['Madereva gani hawajapewa posho mwezi uliopita', 'Gharama za posho — mwezi uliopita: hakuna kabisa kwa madereva '],
  ['Mteja gani tumempa invoice nyingi zaidi mwezi uliopita', 'Invoice — mwezi uliopita, nyingi zaidi:\n• '],
  ['Nataka invoice za Safina... hapana subiri, za Baobab za mwezi huu', 'Invoice — Baobab Timber · mwezi huu'],
  ["I want Baobab's invoices, wait, actually Safina's", 'Invoice — Safina Cold Foods: '],
  ['has the customer paid for the trip of T 810 DVD?', 'Invoice za safari hii — T 810 DVD: '],
  ['Break down the expenses of T 575 DRU for last month', 'Gharama — T 575 DRU · mwezi uliopita: '],
  ['unaweza kunisaidia na nini hasa wewe', 'Habari! Mimi ni HARBO Assistant — unaweza kufanya '],
  ['Habari za sikukuu? Nikiwa sipo gari la Esther Luhende lilipata safari?', 'Safari zilizo wazi — Esther Luhende: '],
  [
    'Mke wa Jackson Shirima amepiga simu, simu ya mumewe haipatikani, gari lake lilikuwa wapi mara ya mwisho?',
    'Safari — T 103 DQC: ',
  ],
  ['Which trucks are working for Karanga Oils at the moment', 'Safari zilizo wazi — Karanga Oils: '],
  ['nikumbushe kesho saa tatu asubuhi nimpigie mtu wa Safina', 'Ratiba kama hiyo siwezi kuiweka'],
  ['naomba unielekeze jinsi ya kuweka safari mpya kwenye hii system', 'Nimefungua Trips. Tumia kitufe'],
  ['Tuna mteja anaitwa Tembo Beverages?', 'Sijapata mteja "Tembo Beverages" kwenye mfumo.'],
  [
    'Tumepata kituo kipya cha mafuta kinaitwa Kilwa Road Fuels, kipo Mbagala, muweke kwenye suppliers',
    'Nitaunda supplier mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: Kilwa Road Fuels\n• Aina: Fuel\n• Mahali: Mbagala\n',
  ],
  [
    'Grace wa accounts anaomba tumuingize mteja Simba Ceramics kwenye system, wa Ifakara, simu 0754 318 226',
    'Nitaunda mteja (customer) mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: Simba Ceramics\n• Simu: 0754318226\n• Mahali: Ifakara\n',
  ],
  [
    'Gurudumu wamepandisha bei. Tumepata wengine wa matairi, Mikumi Tyre Point, waongeze kwenye suppliers.',
    'Nitaunda supplier mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: Mikumi Tyre Point\n• Aina: Tyres\n',
  ],
  [
    'Safina wana mzigo wa Lusaka kesho, panga T 504 DWS',
    'Sijapanga safari: safari mpya unaiweka mwenyewe kwenye Trips.',
  ],
  ['Dereva wa 676 DLG sasa ni Bakari Makame, rekebisha', 'Sijabadilisha kitu: hilo unalibadilisha mwenyewe'],
  ['Kuanzia leo T 676 DLG itaendeshwa na Fatuma Chuwa', 'Sijabadilisha kitu: hilo unalibadilisha mwenyewe'],
  [
    'Nilikutana na Tanganyika Lake Traders kuhusu gari la T 904 DSY, hebu niangalizie invoice zao za gari hilo',
    'Invoice — Tanganyika Lake Traders · T 904 DSY: 2 ',
  ],
  ['how much usd do we have in total', 'Salio la benki — USD: '],
  ['Kuna kitu hakiko sawa kwenye spea za T 229 DFC, hebu angalia', 'Gharama za spare parts — T 229 DFC: '],
  ['how much have we billed Karanga and what is outstanding', 'Invoice — Karanga Oils: '],
  ['Tumeongea na Kopa Ridge jana wakasema watalipa ijumaa', 'Sawa. Ukihitaji kingine, sema tu.'],
  // Who asks it and why changes nothing: only whom the question points at, they tell.
  ['Juma wa operations anauliza kama unajua T 103 DQC ipo sehemu gani sasa hivi', 'Lori T 103 DQC\n'],
  // Of the place, the load and the truck only the story speaks, or a wish in it puts the question less closely.
  [
    'Kesho nataka kuwapangia watu wa kupokea mizigo huko Mwanza, magari yanayokwenda huko sasa ni yapi?',
    'Safari zilizo wazi — Mwanza: ',
  ],
  [
    'The Mlima Steel manager is here and wants to know where his cargo has got to. What do I tell him?',
    'Safari zilizo wazi — Mlima Steel & Pipes: ',
  ],
  [
    'Nina mzigo wa kwenda Mbeya kesho asubuhi, nitafutie gari ambazo hazina safari na zina dereva tayari',
    'Lori zenye dereva, bila safari: ',
  ],
  [
    'Dereva anaomba hela na nataka kuona kwanza tumetumia ngapi. Jumla ya gharama za safari ya T 160 DXJ iliyopo?',
    'Gharama za safari hii — T 160 DXJ: ',
  ],
  ['Ukitoa gharama, safari ya T 742 DZG iliyopo inabakiza shilingi ngapi?', 'Faida ya safari hii — T 742 DZG: '],
  ['Naomba jina la dereva aliyepangiwa gari namba T 476 DMU', 'Lori — T 476 DMU: dereva '],
  ['Mtumie dereva wa T 619 DKW whatsapp, muulize amefika wapi', 'Ujumbe kwa watu wengine siandiki wala situmi'],
  ['Gereji zetu ni zipi', 'Suppliers wa garage: '],
  ['Which trucks are at the border now? The agent sends me messages all day.', 'Safari zilizo wazi, mpakani: '],
  ['Nitajie madereva wasio na lori, kuna kazi ya yard nataka kuwapa', 'Madereva bila lori: '],
  ['Latra ya T 249 DGQ inaisha lini', 'Hati za LATRA — T 249 DGQ: trailer inaisha '],
  ['Twiga Tiles wako ofisini wanauliza deni lao ni kiasi gani', 'Invoice hazijalipwa — Twiga Tiles: '],
  [
    'Kuna foleni kubwa mpakani leo. Hebu niambie magari yetu gani yako hapo border ya Kasumbalesa kwa sasa',
    'Safari zilizo wazi, mpakani — Kasumbalesa: ',
  ],
  [
    'Kopa Ridge Mining wameomba tuwapakilie mzigo mwingine kwa mkopo, kabla sijakubali wanadaiwa kiasi gani',
    'Invoice hazijalipwa — Kopa Ridge Mining: ',
  ],
  [
    'I want to settle with Kibaha Tyre Centre today, so how much do we still owe them?',
    'Tunadaiwa na Kibaha Tyre Centre:',
  ],
  ['Wakala wetu wa Ndola anataka kujua ni magari gani yapo huko kwa sasa, kama yapo', 'Safari zilizo wazi — Ndola: '],
  ['Who drives T 879 DTL? The border agent is waiting on the line', 'Lori — T 879 DTL: dereva '],
  ['Anna from Kopa Ridge is asking whether HL-0357 has been paid', 'Invoice HL-0357 · '],
  ['Juma anaomba advance ya mshahara', 'Maombi ya malipo ya advance — Juma'],
  // Whatever narrows a question is heeded.
  [
    'invoice isipokuwa za Mlima Steel na Twiga Tiles za Mariam Shayo',
    'Invoice — Mariam Shayo · bila Mlima Steel & Pipes · bila Twiga Tiles: ',
  ],
  ['invoice zisizo za shilingi', 'Invoice — USD: '],
  ['invoices in dollars above 3 million', 'Invoice — zaidi ya TZS 3,000,000 · USD: '],
  ['invoice za Oktoba na Novemba tatu za mwisho', 'Invoice — October '],
  ['diesel costs except T 103 DQC and T 619 DKW', 'Gharama za Diesel — bila T 103 DQC · bila T 619 DKW '],
  [
    'nani amelipa zaidi ya milioni 20 Novemba',
    'Malipo yaliyopokelewa — kila mteja zaidi ya TZS 20,000,000 · November ',
  ],
  ['supplier accounts below 5 million', 'Salio la suppliers — chini ya TZS 5,000,000: '],
  ['akaunti za dola zenye chini ya milioni 5', 'Salio la benki — kila benki chini ya TZS 5,000,000 · USD: hakuna'],
  ['How many unpaid invoices of Kopa Ridge in shillings are there?', 'Invoice hazijalipwa — Kopa Ridge Mining · TZS: '],
  ['How many paid invoices for November are there?', 'Invoice zilizolipwa — November '],
  ['Total of paid invoices of Harbo Carriers', 'Invoice zilizolipwa — HARBO CARRIERS: '],
  ['Total of monthly expenses except Harbo Carriers', 'Monthly expenses — bila HARBO CARRIERS: '],
  ['invoice baada ya mwezi uliopita', 'Invoice — baada ya mwezi uliopita: '],
  ['Kopa ridge invoice za TZS tu, za dola achana nazo', 'Invoice — Kopa Ridge Mining · TZS: '],
  ['top up tulizofanya kwa suppliers mwezi uliopita', 'Miamala ya top-up za suppliers — mwezi uliopita: '],
  [
    'show me Jengo unpaid invoices but not this month',
    'Invoice hazijalipwa — Jengo Cement Works · kabla ya mwezi huu: ',
  ],
  [
    'Ziwa Grain zile za miezi ya nyuma tu ambazo hawajalipa',
    'Invoice hazijalipwa — Ziwa Grain Millers · kabla ya mwezi huu: ',
  ],
  [
    'Iringa Garage wametutengenezea gari gani wiki mbili hizi',
    'Gharama za matengenezo — Iringa Roadside Garage · wiki 2 zilizopita: ',
  ],
  [
    'Mzee wa Kibaha Tyre Centre amekuja getini analalamika kuna oda hatujamlipa tangu mwezi wa tisa, ni oda zipi hizo na jumla yake ngapi',
    'Order hazijalipwa — Kibaha Tyre Centre · tangu ',
  ],
  [
    'Jana mkurugenzi wa Mto Copper Traders akaniambia wao wameshalipa kila kitu mpaka tarehe 10 december sasa naomba uangalie kama ni kweli',
    'Invoice hazijalipwa — Mto Copper Traders · hadi ',
  ],
  ['Kuna mteja anataka kutulipa kwa dola, mpe account number yetu ya QIM', 'Salio la benki — QIM TRANSPORT dollars'],
  [
    'Rashid Kessy analalamika amepewa posho ndogo, tulimpa ngapi safari hii?',
    'Gharama za posho, za safari hii — Rashid Kessy: ',
  ],
  ['ni lini mara ya mwisho Twiga Tiles walilipa kwa shilingi', 'Malipo yaliyopokelewa — Twiga Tiles · TZS: '],
  ['tumetumia ngapi kwa matairi mwaka huu kila mwezi', 'Gharama za matairi — mwaka huu: '],
  ['magari gani yanarudi Dar wiki hii', 'Safari zilizo wazi, za kurudi — Dar es Salaam: '],
  ['ina baki yoyote?', 'Sijapata jibu'],
  [
    'Kuanzia sasa kila mwisho wa mwezi niandalie ripoti ya mapato kwenye email yangu',
    'Ratiba kama hiyo siwezi kuiweka',
  ],
  ['border ya T 726 DLK tumeshalipa rusumo?', 'Gharama za mpakani — Rusumo Border Services · T 726 DLK: '],
  ['vibali au bima zinazoisha mwezi huu', 'Hati — mwezi huu: '],
  ['vibali na bima za T 504 DWS vinaisha lini', 'Hati — T 504 DWS: '],
  ['jana tumeweka mafuta ya shilingi ngapi kwa magari yote', 'Gharama za Diesel — jana: '],
  ['Kuna kibali, bima au karatasi yoyote ya gari ambayo tayari imeisha muda?', 'Hati zilizoisha: '],
  ['do we owe Ulinzi anything', 'Tunadaiwa na Ulinzi Escort Services:\n'],
  ['wiki hii tuliwatolea wamiliki wa magari shilingi ngapi', 'Miamala iliyotoka, ya wamiliki wa lori — wiki hii: '],
  // What has neither an amount nor a verb that orders asks for what was recorded.
  ['504 dws expenses ambazo bado hatujalipa', 'Gharama ambazo hazijalipwa — T 504 DWS: '],
  ['agnes maro personal expenses', 'Personal expenses — Agnes Maro: '],
  ['tairi 315 stoo zimebaki', 'Stock ya matairi — "315": zimebaki '],
  ['madeni yaliyopitisha siku 30', 'Invoice hazijalipwa — zaidi ya siku 30: '],
  ['mteja gan hatudai kitu, hana deni hata moja', 'Wateja wasio na deni: '],
  ['HARBO operations sept in na out', 'Miamala — HARBO LOGISTICS operations · September '],
  ['mauzo ya tairi used mwezi uliopita', 'Miamala iliyoingia, ya matairi — "chakavu" · mwezi uliopita: '],
  // Whoever has finished paying has paid, and whoever has begun has paid a part.
  ['Karanga Oils wamemaliza kulipa ankara zipi?', 'Invoice zilizolipwa — Karanga Oils: '],
  [
    'nioneshe invoice ambazo Pwani Clearing walianza kulipa ila hawajamalizia',
    'Invoice zilizolipwa sehemu — Pwani Clearing & Forwarding: ',
  ],
  ['kuna mteja ambae hatumdai hata senti moja?', 'Wateja wasio na deni: '],
  ['which customer owes us more than anybody else?', 'Invoice hazijalipwa, kubwa zaidi:'],
  // What was given to a till came in there, and what was taken out of an account left it.
  ['mwezi uliopita tuliwapa petty cash tunduma kias gan', 'Miamala iliyoingia — Petty cash Tunduma · mwezi uliopita: '],
  ['Kwenye petty cash yetu ya Tunduma kuna kiasi gani?', 'Salio la benki — Petty cash Tunduma: '],
  [
    'Driver allowance zilizotolewa Petty cash Tunduma jana ni ngapi jumla',
    'Miamala iliyotoka, ya posho — Petty cash Tunduma · jana: ',
  ],
  ['Posho zilizotoka petty cash ya Tunduma mwezi uliopita', 'Miamala iliyotoka, ya posho — Petty cash Tunduma · '],
  ['Akaunti ya operations ililipa ngapi mwezi uliopita?', 'Miamala iliyotoka — HARBO LOGISTICS operations · '],
  ['wenye magari walipewa ngapi mwezi uliopita', 'Miamala iliyotoka, ya wamiliki wa lori — mwezi uliopita: '],
  [
    'je kuna ankara ya Mlima Steel imepitiliza mwezi mzima bila kulipwa',
    'Invoice hazijalipwa — Mlima Steel & Pipes · zaidi ',
  ],
  ['nani alinunuliwa matairi', 'Gharama za matairi — siku 30 zilizopita: '],
  ['gari zipi zimewekewa matairi mwezi huu', 'Gharama za matairi — mwezi huu: '],
  [
    'Jana nilikutana na mkurugenzi wa Tanganyika Lake Traders akasema hana deni kwetu, kwahiyo niambie ukweli wanadaiwa kiasi gani',
    'Invoice hazijalipwa — Tanganyika Lake Traders: ',
  ],
  ['invoices 30 days overdue', 'Invoice hazijalipwa — siku 30 au zaidi: '],
  ['gari gani imekaa mpakani siku 3', 'Safari zilizo wazi, mpakani — siku 3 au zaidi: 3 '],
  ['T 402 DAB iliondoka lini Dar na imefika?', 'Safari zilizo wazi, zilizoanza — T 402 DAB: iliondoka '],
  ['deni la Kopa Ridge lililozidi siku 30', 'Invoice hazijalipwa — Kopa Ridge Mining · zaidi ya siku 30: '],
  ["Last month's supplier orders: total balance unpaid?", 'Order hazijalipwa — mwezi uliopita: '],
  ['Hela zetu kwa suppliers zinaisha. Ni yupi kati yao ana salio dogo zaidi?', 'Salio la suppliers, ndogo zaidi:'],
  [
    'How much left QIM TRANSPORT collections last month?',
    'Miamala iliyotoka — QIM TRANSPORT collections · mwezi uliopita: ',
  ],
  ['balance trasfers za leo', 'Balance transfers — leo: '],
  ['744 DBK insurance tunadaiwa miezi mingapi', 'Monthly expenses za bima, ambazo hazijalipwa — T 744 DBK: '],
  [
    'Mzee wa Gurudumu amelalamika kuna order zake za september hatujamalizia mpaka leo, ni zipi na kila moja imebaki sh ngapi',
    'Order hazijalipwa — Gurudumu Tyres · September ',
  ],
  ['tuma salio za suppliers kwa whatsapp ya Grace Lyimo', 'Nita-export Salio la suppliers — '],
  ['tarehe 1 ya kila mwezi saa 3 asubuhi nataka madeni ya wateja excel', 'Ratiba kama hiyo siwezi kuiweka'],
  ['which supplier do we owe the most', 'Tunadaiwa na suppliers, kubwa zaidi:\n'],
  // A question books nothing.
  ['Is HL-0382 paid', 'Invoice HL-0382 · '],
  ['HL-0382 paid yet', 'Invoice HL-0382 · '],
  ['which trucks dont have a driver', 'Lori bila dereva: '],
  ['Any open breakdowns', 'Ubovu ulioripotiwa ambao haujamalizika: '],
  ['tanganyika lake deni la shilingi tu', 'Invoice hazijalipwa — Tanganyika Lake Traders · TZS: '],
  ['dola tulizobadili kwenda shilingi october', 'Kubadilisha dola — October 2026: '],
  [
    'wiki iliyopita jumatatu mpaka jumapili HARBO operations ilitoa sh ngapi na zilienda wapi',
    'Miamala iliyotoka — HARBO LOGISTICS operations · wiki iliyopita: ',
  ],
  ['diesel wiki hii na iliyopita', 'Gharama za Diesel:\n• wiki iliyopita: '],
  ['bima zinazoisha wiki hii na ijayo', 'Hati za bima — wiki hii na wiki ijayo: '],
  ['jengo cement invoice ya mwisho no ngapi', 'Invoice — Jengo Cement Works: 1 '],
  ['invoices za T 748 DUG october toa gharama zote', 'Faida — T 748 DUG · October 2026: '],
  ['salio la ziwa', '"ziwa" ni yupi?\n• Ziwa Grain Millers (mteja)\n• Ziwa Commercial Bank (benki)'],
  ['Hali ya mteja KOPEL', 'Sijapata mteja "KOPEL" kwenye mfumo.'],
  ['simba cement wanadaiwa kiasi gani', 'Sijapata mteja "simba cement" kwenye mfumo.'],
  ['deni la Faru Plastics ni ngapi', 'Sijapata mteja wala supplier "Faru Plastics" kwenye mfumo.'],
  ['how much does Faru Plastics owe us', 'Sijapata mteja "Faru Plastics" kwenye mfumo.'],
  ['hw much dos Tanganika lake tradrs owe us', 'Invoice hazijalipwa — Tanganyika Lake Traders: 14 '],
  ['Safina wanasema wametuma 3900 usd, imeingia?', 'Malipo yaliyopokelewa — Safina Cold Foods · 3900 usd: '],
  [
    'Petty cash ya Tunduma tuliiongezea 5m tarehe 3 mbona imebaki kidogo hivyo? Nionyeshe ilivyotumika',
    'Miamala iliyotoka — Petty cash Tunduma · tangu ',
  ],
  ['Orders za Gurudumu ambazo hatujalipa kabisa au tumelipa nusu', 'Order hazijalipwa — Gurudumu Tyres: '],
  ['salary account ina kiasi gani mishahara inakaribia', 'Salio la benki — SALARY ACCOUNT: '],
  ['nataka report ya suppliers wote', 'Suppliers: '],
  ['bima, leseni na fitness za magari zinazoisha January', 'Hati za bima, za LATRA, za ukaguzi — January '],
  ['Mimi ni mgeni kwenye hii system, unaweza kunisaidia nini?', 'Habari! Mimi ni HARBO Assistant'],
  ['Kwa taarifa yako Jengo huwa wanalipa tarehe 15 tu', 'Sawa. Hapa sihifadhi taarifa kama hii'],
  [
    'ongeza supplier Simba Spares simu 0713445566 na mteja Jumbo',
    'Amri nyingi — nafanya hatua kwa hatua:\n\n\n\nHatua 1/2: ongeza supplier Simba Spares',
  ],
  ['leo wateja wameingiza hela ngapi mpaka saa hizi', 'Malipo yaliyopokelewa — leo: '],
  [
    'The auditors are coming tomorrow so I need every invoice thats more than 30 days old and still not paid',
    'Invoice hazijalipwa — zaidi ya siku 30: ',
  ],
  [
    'kati ya Harbo Carriers, Harbo Logistics na QIM nani ana invoice nyingi zisizolipwa',
    'Invoice hazijalipwa — HARBO CARRIERS · HARBO LOGISTICS · QIM TRANSPORT, nyingi zaidi:\n• HARBO CARRIERS: ',
  ],
  [
    'balance za account zote kabla sijaenda benki, ila petty cash niachie hizo nimeshazihesabu mwenyewe',
    'Salio la benki — bila Petty cash Dar es Salaam · bila Petty cash Tunduma: ',
  ],
  [
    'ankara za QIM TRANSPORT ambazo hazijalipwa, usichanganye na za Harbo',
    'Invoice hazijalipwa — QIM TRANSPORT · bila ',
  ],
  ['kati ya novemba na desemba lini tulikusanya hela nyingi kutoka kwa wateja', 'Malipo yaliyopokelewa:\n• November '],
  ['Godfrey alisema gari moja limeharibika pale Iringa, ni lipi?', 'Ubovu ulioripotiwa — Iringa: '],
  [
    'Nilikuwa naongea na Elisha kuhusu ada za benki, anasema tunakatwa sana. Ni kiasi gani kwa mwezi huu?',
    'Miamala ya ada, ya benki — mwezi huu',
  ],
  // All of it is so much, or it isn't: no single cost is.
  [
    'Ni kweli tumetumia zaidi ya milioni 5 mwezi uliopita kwenye safari?',
    'Ndiyo, ni zaidi ya TZS 5,000,000.\n\nGharama — ',
  ],
  ['did we spend more than 900 million on border clearance last month', 'Hapana, si zaidi ya TZS 900,000,000.\n\n'],
  ['Mwezi uliopita tuliingiza gharama gani kubwa kuliko zote?', 'Gharama — mwezi uliopita, kubwa zaidi:'],
  ['Mambo vipi, nataka kumlipa Gurudumu ile oda SO-0122', 'Sijarekodi kitu. Malipo ya order '],
  ['nipe madeni ya wateja, Kopa tumemalizana nao', 'Invoice hazijalipwa — bila Kopa Ridge Mining: '],
  ['madeni ya wateja toa excel', '✓ Nafanya sasa.'],
  ['gharama za mwezi huu ukiacha diesel na matairi', 'Gharama bila za Diesel, bila za matairi — mwezi huu: '],
  [
    'invoice za HARBO CARRIERS ambazo hazijalipwa, lakini usiweke za Kopa na za Mlima',
    'Invoice hazijalipwa — HARBO CARRIERS · bila Kopa Ridge Mining · bila Mlima Steel & Pipes: ',
  ],
  [
    'Monthly costs za mwezi huu: bima ngapi, mizani ngapi na service contract ngapi?',
    'Monthly expenses za bima, za mizani, za service contract — mwezi huu: ',
  ],
  ['cash in shillings excluding the salary account, and dollars', 'Salio la benki — bila SALARY ACCOUNT: TZS '],
  ['madeni isipokuwa ya Kopa Ridge na Twiga', 'Invoice hazijalipwa — bila Kopa Ridge Mining · bila Twiga Tiles: '],
  ['invoices of December, not those of Kopa Ridge or Twiga', 'Invoice — bila Kopa Ridge Mining · bila Twiga Tiles · '],
  ['invoice za Desemba, sio zile za Kopa wala Twiga', 'Invoice — bila Kopa Ridge Mining · bila Twiga Tiles · '],
  ['diesel costs this month but not from Gurudumu', 'Gharama za Diesel — bila Gurudumu Tyres · mwezi huu: '],
  ['drivers on the road but not those at the border', 'Safari zilizo wazi, bila mpakani: '],
  ['payments received this week, without those in dollars', 'Malipo yaliyopokelewa — TZS · wiki hii: '],
  ['unpaid invoices, Kopa Ridge not needed', 'Invoice hazijalipwa — bila Kopa Ridge Mining: '],
  ['nipe safari zilizo wazi, yanayorudi usiyaonyeshe', 'Safari zilizo wazi, bila za kurudi: '],
  ['safari zilizo wazi, sio za kurudi', 'Safari zilizo wazi, bila za kurudi: '],
  ['papers expiring in January except insurance', 'Hati bila za bima — January 2027: '],
  ['vibali vyote bila vilivyoisha', 'Hati bila zilizoisha: '],
  ['staff except drivers', 'Wafanyakazi bila madereva: '],
  ['expenses of this month without border fees', 'Gharama bila za mpakani — mwezi huu: '],
  ['magari yaliyo mpakani, trela hazihitajiki', 'Safari zilizo wazi, mpakani: '],
  ['gharama za parking zaidi ya 50,000 wiki hii', 'Gharama za parking — zaidi ya TZS 50,000 · wiki hii: '],
  ['trip ya mwisho ya T 617 DAR ilikuwa na gharama gani', 'Gharama — T 617 DAR · 1156: 7 '],
  ['hivi tumewahi kum-invoice Mshumaa Household? naona jina tu', 'Invoice — Mshumaa Household Goods: hakuna.'],
  ['mishahara ya october jumla yake ni ngapi na mpaka sasa tumeshalipa kiasi gani', 'Mishahara — October 2026: '],
  [
    'Traffic wamemkamata dereva mmoja jana, sasa nataka kujua madereva ambao leseni zao zimekwisha muda',
    'Hati za wafanyakazi ya madereva, za leseni, zilizoisha: ',
  ],
  // What hurried people leave out or put in.
  ['montly expenses unpaid', 'Monthly expenses ambazo hazijalipwa: '],
  ['wateja walilipa kiasi gan septmber', 'Malipo yaliyopokelewa — September '],
  ['trips closed but not invoiced', 'Going/return bila invoice za safari zilizofungwa: '],
  ['trips closed and not washed', 'Sijapata jibu la swali hilo'],
  ['which trucks have come back to Dar and are not closed yet', 'Safari zilizo wazi, zilizofika — Dar es Salaam: '],
  ['safari ya T 103 DQC imegharimu kiasi gani mpaka sasa', 'Gharama za safari hii — T 103 DQC'],
  ['Who got new tyres last week and from which shop?', 'Gharama za matairi — wiki iliyopita'],
  [
    'Rusumo Border Services wanafanya nini kwetu?',
    'Suppliers — Rusumo Border Services: 1\n• Rusumo Border Services · Border agent',
  ],
  ['bima ya T 810 DVD ya mwezi uliopita', 'Monthly expenses za bima — T 810 DVD · mwezi uliopita'],
  ['Baobab Timber wanasema wametuma pesa leo, wametulipa kiasi gani', 'Malipo yaliyopokelewa — Baobab Timber · leo'],
  ['Karanga Oils wanauliza invoice zao za T 904 DSY', 'Invoice — Karanga Oils · T 904 DSY: '],
  [
    'Who do we pay more for clearance, Rusumo or Kasumbalesa?',
    'Gharama za mpakani — Rusumo Border Services · Kasumbalesa Transit Desk, kubwa zaidi:',
  ],
  [
    'agiza matairi 6 kwa Kibaha Tyre Centre',
    'Sijaagiza kitu: order mpya unaiweka mwenyewe kwenye Stock orders. Nimefungua Stock Orders.',
  ],
  ['iko wapi 876?', 'Lori 2 zinafanana na "T 876". Chagua moja:'],
  ['HC 0350 vp, wamelipa', 'Invoice HC-0350 · Pwani Clearing & Forwarding'],
  ['float yetu kwa Rusumo Border Services ikoje, ni sh ngapi', 'Salio la Rusumo Border Services: '],
  [
    'mtumie whatsapp dereva wa T 879 DTL aulizwe amefika lini Kasumulu',
    'Ujumbe kwa watu wengine siandiki wala situmi: hakuna kilichotumwa. Unaweza kumtumia au kumpigia mwenyewe.\n\nLori — T 879 DTL: simu',
  ],
  [
    'tuma whatsapp kwa dereva wa T 742 DZG aseme yuko wapi',
    'Ujumbe kwa watu wengine siandiki wala situmi: hakuna kilichotumwa. Unaweza kumtumia au kumpigia mwenyewe.\n\nLori — T 742 DZG: simu',
  ],
  [
    'mtumie Mto Copper whatsapp awakumbushe deni lao',
    'Ujumbe kwa watu wengine siandiki wala situmi: hakuna kilichotumwa. Unaweza kumtumia au kumpigia mwenyewe.\n\nInvoice hazijalipwa — Mto Copper Traders: ',
  ],
  [
    'Add new supplier: Simba Batteries, spare parts, located Mbeya',
    'Nitaunda supplier mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: Simba Batteries\n• Aina: Spare parts\n• Mahali: Mbeya\n',
  ],
  [
    'balance ya fuel float, dola za harbo, na petty cash dar?',
    'Salio la benki — HARBO LOGISTICS dollars · Fuel float · Petty cash Dar es Salaam: TZS ',
  ],
  [
    'Mzee wa Pwani Clearing analalamika kwamba tumewatumia ankara mara mbili, sasa nataka uniangalizie ankara zote za kwao za mwezi wa kumi na mbili',
    'Invoice — Pwani Clearing & Forwarding · December',
  ],
  [
    'The guys at Umoja say that one of their trucks has been sitting at Kabanga for some days and nobody picks up the phone, can you check which one it is and who the driver is',
    'Safari zilizo wazi — Umoja Relief Logistics · Kabanga: lori T 952 DZX',
  ],
  ['costs za 103', 'Gharama — T 103 DQC · T 103 DNG: '],
  ['How much cash is left at Tunduma office?', 'Salio la benki — Petty cash Tunduma: '],
  ["Mariam Shayo's trucks please, and which of them are working right now", 'Lori safarini — Mariam Shayo: 6 '],
  ['Kassim Mfinanga anastahili kulipwa kiasi gani', 'Kassim Mfinanga: HARBO owes this owner'],
  [
    'which fuel supplier is about to run out of the money we deposited with them?',
    'Salio la suppliers wa mafuta, ndogo',
  ],
  ['gharama za trip ya T 748 DUG iliyopo njiani', 'Gharama za safari hii — T 748 DUG: 3 '],
  ['expired insurance ya truck tu', 'Hati za bima, zilizoisha, za vichwa: '],
  ['mambo vip bana, deni la twiga tyles ni ngap', 'Invoice hazijalipwa — Twiga Tiles: '],
  ["where's truck 928 DVC", 'Lori T 928 DVC\n'],
  ['kuna vibali vimeexpire?', 'Hati zilizoisha: '],
  ['wapi lori T 938 DBQ na T 160 DXJ', 'Lori T 938 DBQ\n'],
  ['tumelipa Kibaha Tyre Centre kiasi gani', 'Miamala iliyotoka — Kibaha Tyre Centre · '],
  ['orders za mwezi wa tisa za Kibaha tyre centre', 'Order — Kibaha Tyre Centre · September '],
  ['papers za magari zinazoisha mwezi ujao', 'Hati — mwezi ujao: '],
  ['T 636 DEX yupo Dar anashusha mzigo', 'Sijaweka position bado.'],
  ['T 381 DZB ameanza kushusha', 'Sijaweka position bado.'],
  [
    'jioni njema. update: 160 DXJ moro, 671 DXT na 617 DAR wameingia dar',
    'Sijaweka position ya T 160 DXJ, T 671 DXT, T 617 DAR.',
  ],
  ['nani amebaki Tunduma sasa?', 'Safari zilizo wazi — Tunduma: '],
  ['naomba kujua T 928 DVC imeshashusha Mbeya', 'Safari zilizo wazi, '],
  ['tunawadai Ulinzi Escort au?', 'Tunadaiwa na Ulinzi Escort Services:'],
  ['Kopa Ridge dola tu, usiniwekee shilingi', 'Invoice hazijalipwa — Kopa Ridge Mining · USD: '],
  ['total that customers owe us as of today, shillings and dollars separately', 'Invoice hazijalipwa: '],
  ['mwezi huu tumeingiza faida kiasi gani', 'Faida — mwezi huu: '],
  ['everything Pwani Clearing have not paid, oldest first', 'Invoice hazijalipwa — Pwani Clearing & Forwarding, ya '],
  ['please answer me in English from now on', 'Najibu kwa Kiswahili tu'],
  // Who owns a truck isn't who drives it, and the month is that of the invoices.
  ['Gari la Frank Makame mwenye gari liko wapi', 'Lori — Frank Makame: lori T 793 DJN · hakuna safari wazi\n'],
  ['Safina Cold Foods wamelipa invoice za mwezi wa nane zote', 'Invoice — Safina Cold Foods · August '],
  ['nani hajalipa invoice ya zaidi ya siku 44', 'Invoice hazijalipwa — zaidi ya siku 44: '],
  ['list ya invoice zilizolipwa leo', 'Malipo yaliyopokelewa — leo: '],
  ['T 617 DAR bima yake ya trailer ipo?', 'Hati za bima, za trailer — T 617 DAR: inaisha '],
  ['nani anatudai hela ya matairi', 'Gharama za matairi, ambazo hazijalipwa: '],
  ['safari za Dar Lilongwe mwaka huu', 'Safari — Dar es Salaam · Lilongwe · mwaka huu: 36 '],
  [
    'naomba uandae orodha ya magari yote yaliyopo nje ya nchi au mpakani, weka jina la dereva na mteja',
    'Safari zilizo wazi — Nje ya nchi · Mpakani: ',
  ],
  ['weka T 202 DMW Chingola', 'Sijaweka position bado. Unamaanisha hii?'],
  ['post 671 DXT ipo kibaha sahv', 'Sijaweka position bado. Unamaanisha hii?'],
  [
    'T 103 DNG iko Iringa, T 742 DZG iko Dodoma, update zote mbili',
    'Sijaweka position ya T 103 DNG, T 742 DZG. Unamaanisha hii?',
  ],
  ['trucks of QIM', 'Lori — QIM TRANSPORT: '],
  // What mostly says nothing may choose: then nobody is told everything.
  ['safari za nje ngapi mwezi huu', 'Sijapata jibu la swali hilo'],
  ['mshahara wa mkurugenzi ni ngapi', 'Sijapata jibu la swali hilo'],
  ['wafanyakazi wangapi wapo kazini leo', 'Sijapata jibu la swali hilo'],
  ['trucks with valid insurance', 'Sijapata jibu la swali hilo'],
  // A price on the way to a place isn't the price there, and who is late for work isn't on a trip.
  ['bei ya diesel Zambia leo', 'Sijapata jibu la swali hilo'],
  ['diesel price in Lubumbashi', 'Sijapata jibu la swali hilo'],
  ['nani alichelewa kazini leo', 'Sijapata jibu la swali hilo'],
  // What is left of the fuel at a supplier's is money, and what is unpaid there is all that is owed to him.
  ['mafuta yetu Mkuki Makambako yamebaki kiasi gani', 'Salio la Mkuki Energies Makambako: '],
  ['weighbridge zisizolipwa', 'Tunadaiwa na Mizani Weighbridge Agents:'],
  ['qim dollars acc salio', 'Salio la benki — QIM TRANSPORT dollars · USD: '],
  ['nipe orodha ya magari kwa ajili ya mkurugenzi', 'Sawa — nimefungua Trucks.'],
  ['invoices due from Kopa Ridge', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ['umoja relief bado dola ngapi', 'Invoice hazijalipwa — Umoja Relief Logistics · USD: '],
  ['QIM invoice ngapi mwezi uliopita na thamani yake', 'Invoice — QIM TRANSPORT · mwezi uliopita: '],
  ['top up za suppliers mwezi huu jumla', 'Miamala ya top-up za suppliers — mwezi huu: '],
  ['expenses module tafuta T 221 DVF', 'Sawa — nimefungua Expenses.\nTafuta: T 221 DVF'],
  [
    'mteja mpya Makuyuni Beans, Ifakara. 0786 300 411, mtu wa kuwasiliana nae Neema Laizer',
    'Nitaunda mteja (customer) mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: Makuyuni Beans\n• Simu: 0786300411\n• Mtu wa kuwasiliana: Neema Laizer\n• Mahali: Ifakara\n',
  ],
  [
    'Ongeza mteja: Makuyuni Beans Ltd, yupo Arusha, contact ni Neema Laizer 0786 300 411',
    'Nitaunda mteja (customer) mpya kwenye mfumo — hii inabadilisha data ya kampuni:\n• Jina: Makuyuni Beans Ltd\n• Simu: 0786300411\n• Mtu wa kuwasiliana: Neema Laizer\n• Mahali: Arusha\n',
  ],
  ['safari zilizo wazi za kwenda Kigali', 'Safari zilizo wazi — Kigali: 1 · lori 1'],
  ['malori yaliyo kasumbalesa sasahivi', 'Safari zilizo wazi — Kasumbalesa: 5 '],
  ['supplier gani anatudai kuliko wote', 'Tunadaiwa na suppliers, kubwa zaidi:\n'],
  ['who owes us the most overall', 'Invoice hazijalipwa, kubwa zaidi:\n'],
  ['kuna gari yoyote imeripotiwa kuharibika njiani', 'Ubovu ulioripotiwa: 3'],
  // People are paid salaries, and requests are turned down, or approved before they are paid.
  ['has everyone been paid for november?', 'Mishahara — November 2026: '],
  [
    'im preparing the money for tomorrow, december salaries how much is still to be paid',
    'Mishahara ambayo haijalipwa',
  ],
  ['how much is payroll this month compared to last month', 'Mishahara:\n• mwezi uliopita: '],
  ['what route do we run the most', 'Safari, kubwa zaidi:\n• Dar es Salaam → Mwanza: 38 '],
  ['did we reject anything this month', 'Maombi ya malipo yaliyokataliwa — mwezi huu: 2 '],
  ['approved but not paid yet, which ones', 'Maombi ya malipo yaliyoidhinishwa, ambayo hayajalipwa: 20 '],
  ['requests zilizolipwa mwezi huu', 'Maombi ya malipo yaliyolipwa — mwezi huu: imelipwa TZS 640,000\n'],
  ['kuna balance transfer inasubiri', 'Maombi ya malipo ambayo hayajaidhinishwa, ya uhamisho '],
  // Whether a driver got the diesel that he asked for, his request tells.
  ['hamisi sabuni aliomba mafuta lita ngapi, ameshapewa?', 'Maombi ya diesel — Hamisi Sabuni: 240 L'],
  ['nani wanasubiri mafuta', 'Maombi ya diesel ambayo hayajaidhinishwa: 3'],
  // What is a part of all chooses nothing.
  [
    'ukitoa salary account tuna ngapi account zote pamoja na petty cash',
    'Salio la benki — bila SALARY ACCOUNT: akaunti 8 ',
  ],
  ['gharama zote za jana ikiwemo mafuta na matairi', 'Gharama — jana: '],
  ['gharama za diesel pamoja na matairi jana', 'Gharama za Diesel, za matairi — jana: '],
  ['invoice za Kopa Ridge pamoja na zilizolipwa', 'Invoice — Kopa Ridge Mining: '],
  ['kuna breakdown yoyote leo?', 'Ubovu ulioripotiwa ambao haujamalizika: 3\n'],
  ['total cash we have in the bank today', 'Salio la benki: TZS 661,803,500 + USD '],
  ['PR-0011 imelipwa?', 'Maombi ya malipo — PR-0011: haijalipwa bado, Approved\n'],
  // What the lists know, they can be asked for.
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
  // Each word chooses among the records, or nothing is told.
  ['invoice za dola ambazo hazijalipwa', 'Invoice hazijalipwa — USD: '],
  ['unpaid invoices over 5 million shillings', 'Invoice hazijalipwa — zaidi ya TZS 5,000,000: '],
  ['nionyeshe invoice kubwa tano ambazo hazijalipwa', 'Invoice hazijalipwa: 5 · '],
  ['Route za Dar kwenda Lubumbashi ziko ngapi', 'Safari zilizo wazi — Dar es Salaam · Lubumbashi: '],
  ['expenses ambazo hazijalipwa kwa Mkuki Makambako', 'Gharama ambazo hazijalipwa — Mkuki Energies Makambako: '],
  ['salio la dola Pwani sasa?', 'Salio la benki — Benki ya Pwani · USD: USD '],
  ['Kasumbalesa Transit Desk wamebakiwa na dola ngapi', 'Salio la Kasumbalesa Transit Desk · USD: USD '],
  ['magari gani hayana dereva', 'Lori bila dereva: '],
  ['Maombi ya diesel ambayo hayajaidhinishwa', 'Maombi ya diesel ambayo hayajaidhinishwa: '],
  // What is approved waits for nothing but its money.
  [
    'salary advance requests ziko ngapi pending',
    'Maombi ya malipo ambayo hayajaidhinishwa, ya advance: 4 · TZS 720,000\n',
  ],
  ['advance zilizoombwa', 'Maombi ya malipo ya advance: 7 · TZS 1,390,000 (hayajaidhinishwa 4 · TZS 720,000)\n'],
  ['trip ngapi zimefunga mwezi uliopita', 'Safari zilizofungwa — mwezi uliopita: '],
  ['dola zetu jumla', 'Salio la benki — USD: USD '],
  ['dereva wa 103 DNG hapokei simu tangu asubuhi, nipe namba yake', 'Lori — T 103 DNG: simu '],
  ['harbo operations in/out mwezi uliopita', 'Miamala — HARBO LOGISTICS operations · mwezi uliopita: '],
  ['leseni na bima za 103 DNG ziko sawa?', 'Hati za LATRA, za bima — T 103 DNG: '],
  ['bei ya diesel leo kwa nuru tunduma', 'Gharama za Diesel — Nuru Petroleum Tunduma: TZS '],
  ['bei ya lita nuru isaka sasa', 'Gharama za Diesel — Nuru Petroleum Isaka: TZS '],
  [
    'bima T744 DBK imelipwa?',
    'Monthly expenses za bima — T744 DBK: 2 · TZS 960,000\n• Imelipwa: TZS 0 · bado: TZS 960,000',
  ],
  ['bima salama tunadaiwa gari zipi', 'Monthly expenses ambazo hazijalipwa — Bima Salama Insurance: 9 · '],
  ['LATRA zinazoisha kabla ya mwezi kuisha', 'Hati za LATRA — hadi mwisho wa mwezi: '],
  [
    'posho ya mwisho ya dereva wa T 632 DFU ilikuwa kiasi gani',
    'Gharama za posho — T 632 DFU: 1 · TZS 405,000 (ya mwisho)\n',
  ],
  ['malipo ya mwisho ya kila mteja', 'Malipo yaliyopokelewa: 25 · '],
  ['gharama za QIM mwezi uliopita', 'Gharama — QIM TRANSPORT · mwezi uliopita: '],
  ['T 103 DQC inadaiwa kiasi gani', 'Gharama ambazo hazijalipwa — T 103 DQC: 6 · '],
  ['dereva gani ana safari nyingi mwezi uliopita', 'Safari — mwezi uliopita, kubwa zaidi:\n• '],
  ['posho za madereva walioko njiani', 'Gharama za posho, za safari zilizo wazi: 48 · '],
  ['border clearance ya Kasumbalesa', 'Gharama za mpakani — Kasumbalesa: '],
  ['asilimia ngapi ya invoice zimelipwa', 'Invoice zilizolipwa: '],
  [
    'Kuna mteja anauliza mzigo wake wa shaba na mimi sijui umepakiwa gari gani, nipe gari zote zinazorudi kutoka Lubumbashi',
    'Safari zilizo wazi, za kurudi — Lubumbashi: ',
  ],
  ['leo kazi ni nyingi kweli', 'Sawa. Ukihitaji kingine'],
  ['how much do we have altogether, banks and petty cash', 'Salio la benki: TZS 661,803,500 + USD '],
  ['compare december with november, money in and money out', 'Miamala:\n• November 2026: 354 · imeingia TZS '],
  ['hati zinazoisha ndani ya wiki mbili', 'Hati — ndani ya wiki 2: '],
  [
    'gari gani bima yake imeisha au inaisha ndani ya wiki mbili hizi',
    'Hati za bima — hadi 2027-01-13: 12\n• Zimeisha: 6 · zinaisha hadi 2027-01-13: 6\n',
  ],
  ['tumetumia brake pads ngapi', 'Stock — Brake pads, set: zimetumika 296\n'],
  ['mishahara ya mwezi huu imelipwa ngapi', 'Mishahara — mwezi huu: '],
  ['payroll ya September ilikuwa shilingi ngapi', 'Mishahara — September '],
  ['pesa zilizotoka Benki ya Pwani jana', 'Miamala iliyotoka — Benki ya Pwani · jana: '],
  ['matumizi ya mwezi huu', 'Gharama — mwezi huu: '],
  ['gharama za September na October', 'Gharama:\n• September 2026: '],
  ['Fundi Truck Spares balance na order ambazo hazijalipwa', 'Salio la Fundi Truck Spares: '],
  // Without an amount, nothing is booked.
  ['nipe mapato na matumizi ya mwezi huu', 'Faida — mwezi huu: '],
  ['revenue binafsi ya Mwajuma Athumani', '📊 Personal Revenue — Mwajuma Athumani — '],
  ['nipeleke kwenye gharama za mwezi', 'Sawa — nimefungua Monthly expenses.'],
  ['Open the invoice payments page', 'Sawa — nimefungua Invoices.\nNiulize'],
  // Why somebody asks is no part of the question.
  ['Nyota deni lao likoje, maana nataka kumpigia simu meneja wao', 'Invoice hazijalipwa — Nyota Fertilisers: '],
  ['invoice za tarehe 11 hadi 15 Oktoba', 'Invoice — 20'],
  ['salio la benki mwisho wa Septemba', 'Benki — 20'],
  ['Which trucks have no driver?', 'Lori bila dereva: '],
  // What asks books nothing, whatever else begins so.
  ['leo kuna balance transfer zozote kati ya suppliers', 'Balance transfers — leo: '],
  ['tumepokea malipo mangapi leo', 'Malipo yaliyopokelewa — leo: '],
  ['topup za suppliers mwezi huu', 'Miamala ya top-up za suppliers — mwezi huu: '],
  ['personal expenses mwajuma shirima mwezi huu', 'Personal expenses — Mwajuma Shirima · mwezi huu: '],
  ['madereva wasio na gari', 'Madereva bila lori: '],
  ['gari ipi imekaa border sana', 'Safari zilizo wazi, mpakani, ya zamani zaidi:\n'],
  ['order za oct ambazo bado', 'Order hazijalipwa — October '],
  ['supplier wenye chini ya 5m', 'Salio la suppliers — chini ya TZS 5,000,000: '],
  // Whoever asks for the first one is told of that one first.
  ['mteja gani ana deni kubwa', 'Invoice hazijalipwa, kubwa zaidi:\n• Kopa Ridge Mining: '],
  ['gari gani inaleta faida kubwa mwezi huu', 'Faida — mwezi huu, kubwa zaidi:\n• T '],
  ['safari zipi zimeisha lakini bado hatujatoa invoice', 'Going/return bila invoice za safari zilizofungwa: '],
  // What shall be left out isn't there, and a sum is held against the limit.
  ['matumizi ya mwezi huu bila diesel', 'Gharama bila za Diesel — mwezi huu: '],
  ['invoice ambazo hazijalipwa isipokuwa za Kopa Ridge', 'Invoice hazijalipwa — bila Kopa Ridge Mining: '],
  ['gharama za mwezi huu zilizozidi milioni tatu', 'Gharama — zaidi ya TZS 3,000,000 · '],
  ['show me invoices under 1000 dollars that the customer has not paid', 'Invoice hazijalipwa — chini ya USD 1,000: '],
  ['gharama kati ya laki tano na milioni moja za diesel', 'Gharama za Diesel — TZS 500,000 hadi TZS 1,000,000 '],
  ['Safari zilizogharimu zaidi ya milioni 5', 'Gharama — kila safari zaidi ya TZS 5,000,000 '],
  ['Kuna mzigo wa Mwanza, gari gani ziko free Dar es Salaam?', 'Lori bila safari — Dar es Salaam: '],
  ['gari zenye dereva lakini hazina trela wala safari', 'Lori zenye dereva, bila trailer, bila safari: '],
  [
    'Mfuko wa QIM una ngapi? sio zile akaunti za benki za QIM TRANSPORT, ule mfuko wenyewe tunaolipia gharama',
    'Salio la QIM: ',
  ],
  ['nani anadaiwa zaidi ya dola 30000', 'Invoice hazijalipwa — kila mteja zaidi ya USD 30,000: '],
  ['who owes us money, except those below 30,000 dollars?', 'Invoice hazijalipwa — kila mteja kuanzia USD 30,000: '],
  ['wateja wenye deni linalovuka dola 30000', 'Invoice hazijalipwa — kila mteja zaidi ya USD 30,000: '],
  ['invoice za Kopa Ridge zisizozidi dola 5000', 'Invoice — Kopa Ridge Mining · hadi USD 5,000: '],
  ['Mshirika wangu anauliza kama tuna akaunti zenye zaidi ya milioni 90', 'Salio la benki — zaidi ya TZS 90,000,000: '],
  [
    'invoice ngapi za Kopa Ridge zina malipo sifuri',
    'Invoice hazijalipwa, bila zilizolipwa sehemu — Kopa Ridge Mining: ',
  ],
  ['which truck brought in the most money, and who is its owner', 'Invoice, kubwa zaidi:\n• T '],
  ['magari yaliyo chini ya QIM TRANSPORT', 'Lori — QIM TRANSPORT: '],
  ['nani yupo Rusumo', 'Safari zilizo wazi — Rusumo: dereva Ibrahim Pallangyo · lori T 315 DXS\n'],
  ['lori ngapi ziko Kongo', 'Safari zilizo wazi — Congo: '],
  ['gari 229 iko wapi saa hii', 'Lori T 229 DFC\n'],
  ['nipe namba ya Fundi Truck Spares', 'Fundi Truck Spares:\n• Simu: '],
  // What the records know, their lists tell.
  ['malipo ya Rusumo Border Services', 'Miamala iliyotoka — Rusumo Border Services · '],
  ['ada za benki mwezi uliopita', 'Miamala ya ada, ya benki — mwezi uliopita: '],
  ['safari 5 za faida kubwa', 'Faida ya safari zenye invoice na gharama: safari 5 · TZS '],
  ['mwezi gani tulipata faida kubwa mwaka huu', 'Faida — mwaka huu, kubwa zaidi:\n• '],
  ['magari yote ya Mariam Shayo yana bima?', 'Hati za bima — Mariam Shayo: 24\n• Zimeisha: '],
  ['bima ya T 221 DVF imebakiza siku ngapi', 'Hati za bima — T 221 DVF: inaisha '],
  ['wangapi wamevuka Kasumulu', 'Safari zilizo wazi, zilizovuka mpaka — Kasumulu: '],
  // A word that is only like another one says nothing else.
  ['SO-0123 ni ya nini, makopo mangapi?', 'Order — SO-0123: 12 × Engine oil 20 l'],
  ['gari gani imebadilisha tairi mara nyingi mwaka huu', 'Gharama za matairi — mwaka huu, '],
  ['nani anasupply mafuta Makambako', 'Suppliers wa mafuta — Makambako: 1'],
  ['jana niliweka posho ya T 403 DGH kiasi gani', 'Gharama za posho — T 403 DGH · jana: '],
  ['last week how much did we spend on the road', 'Gharama — wiki iliyopita: '],
  ['list invoice za Baobab hapa kwenye chat, si file', 'Invoice — Baobab Timber: '],
  [
    'top 5 customers by debt and how old is the oldest invoice of each',
    'Invoice hazijalipwa, kubwa zaidi:\n• Kopa Ridge Mining: ',
  ],
  ['Pwani C&F bado wanadaiwa?', 'Invoice hazijalipwa — Pwani Clearing & Forwarding: '],
  ['bei ya oil', 'Stock — Engine oil 20 l: bei '],
  ['gari ya Safina imefika au bado', 'Safari zilizo wazi — Safina Cold Foods: lori T 619 DKW, T 636 DEX'],
  ['Wale wa Kigali wako wapi saa hizi', 'Safari zilizo wazi — Kigali: 3 '],
  // Each thing that a trip does has its own place and day.
  ['Wamepita wangapi Tunduma tangu jumatatu iliyopita', 'Safari zilizovuka mpaka — Tunduma · tangu '],
  ['magari mangapi yamefika Kasumbalesa mwezi huu', 'Safari zilizofika mpakani — Kasumbalesa · mwezi huu: '],
  ['T402DAB ilifika lini mpakani, na ilitoka lini', 'Safari zilizo wazi — T402DAB: ilifika 2'],
  ['siku ngapi gari hukaa Kasumbalesa kwa kawaida', 'Siku za kusubiri mpakani — Kasumbalesa:\n• Kasumbalesa: wastani '],
  [
    'gari la Jackson Shirima lilitoka Tunduma au bado',
    'Safari zilizo wazi, zilizovuka mpaka — Tunduma · T 103 DQC: 1 ',
  ],
  ['T 403 DGH imeondoka lini', 'Safari zilizo wazi, zilizoanza — T 403 DGH: bado haijaondoka'],
  ['T 402 DAB iliondoka Dar lini na ilipakia lini?', 'Safari zilizo wazi, zilizoanza — T 402 DAB: ilipakia 2'],
  ['T 619 DKW mara ya mwisho kuonekana lini', 'Safari zilizo wazi — T 619 DKW: Mbeya 2'],
  ["I'm in Lusaka this week. Do we have any truck heading here?", 'Safari zilizo wazi — Lusaka: lori T 160 DXJ'],
  ['mteja gani yuko Kigali', 'Wateja — Kigali: 1\n• Umoja Relief Logistics · '],
  ['bei ya battery', 'Stock — Battery 200 Ah: bei TZS 410,000\n'],
  ['order ya mwisho ya Gurudumu Tyres ni ya nini', 'Order — Gurudumu Tyres: 2 × Tyre 12.00 R20\n'],
  // Kinds that are only examples choose nothing, and what waits to be done isn't done yet.
  ['matumizi ya T 636 DEX mwezi huu, dizeli, posho, kila kitu', 'Gharama — T 636 DEX · mwezi huu: '],
  ['gari zimefika na zinasubiri kushusha Ndola', 'Safari zilizo wazi, ambazo hazijashusha — Ndola: 3 '],
  ['919 imevuka?', 'Safari zilizo wazi, zilizovuka mpaka — T 919 DBP: hakuna.\n\nSafari zilizo wazi — T 919 DBP: 1 '],
  ['tulihamisha dola ngapi kwenda shilingi tarehe 15?', 'Miamala ya uhamisho kati ya akaunti zetu — USD · '],
  ['Nipeleke kwenye supplier payments', 'Sawa — nimefungua Order Payments.\nNiulize'],
  ['Simu ya Mkuki Makambako', 'Mkuki Energies Makambako:\n• Simu: hakuna kwenye rekodi\n'],
  ['order 0119 imelipwa?', 'Order — SO-0119: '],
  ['BRK-101 imetengenezwa?', 'Ubovu ulioripotiwa — BRK-101: 1\n'],
  ['orodha ya magari yaliyo gereji na sababu', 'Ubovu ulioripotiwa: '],
  ['nitumie kwa email madeni ya suppliers', 'Kwa barua pepe: Nita-export Tunadaiwa na suppliers — '],
  [
    'supplier statement ya Gurudumu kwa email',
    'Kwa barua pepe: Nita-export supplier balance / statement:\nSupplier: Gurudumu',
  ],
  ['how much did we make from Kopa Ridge this year', 'Invoice — Kopa Ridge Mining · '],
  ['salio la selcom jana', 'Selcom — jana:\n'],
  ['invoice HL-0118 ina rate gani', 'Invoice — HL-0118: rate TZS 2,600 kwa dola\n'],
  ['magari ya Nyota Fertilisers', 'Safari zilizo wazi — Nyota Fertilisers: '],
  ['Jana tuliandika invoice ngapi', 'Invoice — jana: 2 '],
  ['magari yanayosubiri kupangiwa kazi', 'Allocation board zinazosubiri kupangiwa'],
  // Every list is asked for averages, for several at once, and for words and amounts that its records hold.
  [
    'mafuta ya kwenda Lubumbashi kwa trip moja kwa wastani ni sh ngapi',
    'Gharama za Diesel — Lubumbashi, wastani: TZS ',
  ],
  ['cheki kama HC-0335 na QT-0378 zina salio', 'Invoice — HC-0335 · QT-0378: 2 '],
  ['gari za Simba ziko ngapi', 'Lori — Simba: 36 · '],
  ['ile invoice ya 17.68m ya Twiga imelipwa?', 'Invoice — Twiga Tiles · 17.68m: 2 '],
  ['kati ya Simba Tembo na Nyati zipi nyingi', 'Lori — Simba · Tembo · Nyati, kubwa zaidi:\n• Simba: 36 '],
  // Where they are is asked: the place is one on their road.
  ['gari za Lubumbashi ziko wapi', 'Safari zilizo wazi — Lubumbashi: 14 '],
  ['when did Twiga Tiles last pay us', 'Malipo yaliyopokelewa — Twiga Tiles: 20'],
  ['wafanyakazi wangapi wana mikopo', 'Mikopo: '],
  ['hali ya fedha ya kampuni', 'Salio la benki: TZS '],
  [
    'selcom ina sh ngapi',
    'Salio la benki ya Selcom: TZS 38,450,000 inapatikana kwa malipo · TZS 38,600,000 kwenye vitabu',
  ],
  [
    'tumebakiza engine oil ngapi kwa sababu fundi anataka kufanya service kesho',
    'Stock — Engine oil 20 l: zimebaki 37\n',
  ],
  // A number is known however it is written.
  ['0337 ni ya nani', 'Invoice HL-0337 · Mlima Steel & Pipes'],
  ['brk-102 ni nini', 'Ubovu ulioripotiwa — BRK-102: 1\n'],
  ['dqv 816 iko wapi', 'Lori T 816 DQV\n'],
  [
    'namba ya akaunti ya harbo operations',
    'Salio la benki — HARBO LOGISTICS operations: akaunti 1\n• Benki ya Pwani · ',
  ],
  // Who is behind with suppliers' bills is the company.
  ['have jengo cement paid all their november invoices?', 'Invoice — Jengo Cement Works · November 2026: 7 '],
  ['customers, what have they paid us since monday', 'Malipo yaliyopokelewa — tangu 2026-12-28: '],
  ['owner wa T 229 DFC tunadaiwa naye ngapi', 'Mariam Shayo: '],
  ['dola zote tulizonazo bank ni sawa na sh ngapi', 'Salio la benki — USD: USD 129,373 (sawa na TZS 336,369,800, '],
  ["what's the total of unpaid supplier bills", 'Tunadaiwa na suppliers: 15 · TZS 369,624,010\n'],
  ['wateja gani hawajalipa kabisa mwezi huu', 'Malipo yaliyopokelewa — mwezi huu: hakuna kabisa kwa wateja '],
  ['mzigo wa Mlima wa Bujumbura upo border gani', 'Safari zilizo wazi, mpakani — Mlima Steel & Pipes · Bujumbura: 1 '],
  // Where nobody is, those are told who are on their way there.
  ['Mwanza zipo ngapi', 'Safari zilizo wazi — Mwanza: 3 '],
  // A figure is of what was asked, and of nothing beside it.
  ['nipe orodha nzima ya latra', 'Hati za LATRA, zote: '],
  ['latra ya 355 na 948 mwisho lini', 'Hati za LATRA — T 355 DNJ · T 948 DHV: 3\n'],
  ['bima ya tela la 790', 'Hati za bima, za trailer — T 790 DAW: inaisha '],
  ['tuna madereva wangapi', 'Wafanyakazi madereva: 208\n'],
  ['wafanyakazi wapo wangapi jumla', 'Wafanyakazi: 586\n'],
  ['lori zilizokaa mpakani zaidi ya siku 3', 'Safari zilizo wazi, mpakani — zaidi ya siku 3: 2 '],
  ['malipo ya orders mwezi huu', 'Miamala ya orders — mwezi huu: '],
  ['withdraw zote za zaidi ya milioni kumi', 'Miamala iliyotolewa benki — zaidi ya TZS 10,000,000 · '],
  ['mkopo wa Hamisi Maro', 'Mkopo wa Hamisi Maro: umeidhinishwa, haujatolewa TZS 1,200,000\n'],
  ['safari 1243', 'Safari — 1243: 1 '],
  // The question stands at the end.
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
  // A word with two meanings is settled by the words around it.
  ['leo gari gani zinashusha', 'Safari zilizo wazi, zinazoshusha: '],
  ['leo gari gani zimeshusha', 'Safari zilizoshusha — leo: '],
  ['best truck last month', 'Faida — mwezi uliopita, kubwa zaidi:\n• T '],
  ['border clearance ya mwezi huu', 'Gharama za mpakani — mwezi huu: '],
  ['tulinunua nini wiki iliyopita', 'Order — wiki iliyopita: '],
  ['advance ambazo hazijaapproviwa', 'Maombi ya malipo ambayo hayajaidhinishwa, ya advance: '],
  ['trucks zenye safari ya lubumbashi sasa hivi', 'Safari zilizo wazi — Lubumbashi: 8 · lori 8\n'],
  ['1243-1 imebeba nini', 'Safari — 1243-1: aina ya mzigo haijaandikwa\n'],
  ['magari ya kigali', 'Safari zilizo wazi — Kigali: 3 · lori 3\n• Zilizopo hapo sasa: 2 · za kwenda: 1 '],
  ['gari gani ipo free dar', 'Lori bila safari — Dar es Salaam: '],
  ['cash in today', 'Malipo yaliyopokelewa — leo: '],
  ['tumelipa stock orders ngapi leo', 'Miamala ya orders — leo: '],
  ['Kabla sijalipa Gurudumu, tuna hela ngapi kwao na order zao zipi hatujalipa kabisa', 'Salio la Gurudumu Tyres: '],
  ['hela ya invoice za mwezi uliopita ambayo bado haijaingia', 'Invoice hazijalipwa — mwezi uliopita: '],
  ['leo magari mangapi yametoka dar', 'Safari zilizoanza — Dar es Salaam · leo: '],
  ['statement ya Kopa Ridge kuanzia 1 Sept', 'Invoice — Kopa Ridge Mining · tangu 2026-09-01: '],
  ['jana lilikwama mpakani, sasa T 103 DQC liko wapi', 'Lori T 103 DQC\n'],
  ['nani amelipa jana au juzi', 'Malipo yaliyopokelewa — jana au juzi: '],
  ['hebu niangalizie kama kuna invoice ya Kopa Ridge ambayo haijalipwa', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  // What is left is that of what was told, and who has it right is asked, and orders nothing.
  [
    'Safina wananiambia wameshamaliza kulipa invoice zote za september, hebu angalia kama kuna iliyobaki',
    'Invoice hazijalipwa — Safina Cold Foods · September 2026: ',
  ],
  [
    'Baraka kaniuliza kuhusu petty cash ya Tunduma, anasema october zimetoka kama milioni 20. angalia ni kweli au kakosea',
    'Miamala iliyotoka — Petty cash Tunduma · October 2026: ',
  ],
  ['last price of diesel we paid at Makambako?', 'Gharama za Diesel — Mkuki Energies Makambako: TZS '],
  // The lowest price is no smallest sum.
  ['cheapest diesel price right now, which station', 'Gharama za Diesel — siku 30 zilizopita, ndogo zaidi:\n• Mkuki'],
  ['invoice za dola 6,800 ambazo hazijalipwa kabisa', 'Invoice hazijalipwa, bila zilizolipwa sehemu — dola 6,800: '],
  ['invoice za dola ambazo hazijaguswa kabisa', 'Invoice hazijalipwa, bila zilizolipwa sehemu — USD: '],
  ['nassoro nyerenda hospitali katumia ngapi', 'Personal expenses — Nassoro Nyerenda · "hospitali": '],
  ['mikopo ya staff ambayo haijarudishwa jumla', 'Mikopo: '],
  ['nani anashughulikia brakes za 379', 'Ubovu ulioripotiwa — T 379 DMG · "brakes": anayeshughulikia '],
  // Who owes whom, what is still to come, and what goes by its own name in the records
  ['list the trip costs we still owe Mpaka Clearing Agents', 'Gharama ambazo hazijalipwa — Mpaka Clearing Agents: '],
  ['nitajie lori zote ambazo bima zake zitaisha mwezi ujao', 'Hati za bima — mwezi ujao: '],
  ['service contract ya T281DWZ ishalipwa?', 'Monthly expenses za service contract — T281DWZ: 2 '],
  ['inv hl 347 imelipwa?', 'Invoice HL-0347 · Twiga Tiles'],
  ['uniform za mwezi huu zimegharimu nini', 'Gharama za ofisi na yard — "uniform" · mwezi huu: '],
  // What a message only tells, before its question or behind it, is left out.
  [
    "I'm meeting the bank manager tomorrow, what's the total across all accounts in shillings",
    'Salio la benki: TZS 661,803,500 + USD 129,373 (sawa na TZS 998,173,300, dola kwa TZS 2,600)',
  ],
  ['magari yapi hayana latra halali? naogopa polisi wasije kutukamata', 'Hati za LATRA, ambazo hazipo au zimeisha: '],
  ['gari za Nyota ziko wapi niwajibu wateja wananisumbua', 'Safari zilizo wazi — Nyota Fertilisers: '],
  // What the speaker takes back isn't asked, and a report's place is no present one.
  ['gharama za T 203... sorry T 202 DMW mwezi wa tisa', 'Gharama — T 202 DMW · September '],
  ['deni la Baobab Timber, sorry Karanga Oils', 'Invoice hazijalipwa — Karanga Oils: '],
  ['deni la Baobab Timber... aah Karanga Oils', 'Invoice hazijalipwa — Karanga Oils: '],
  ['where is the truck with the broken brakes right now', 'Safari zilizo wazi — T 379 DMG: Iringa'],
  // What the company has, sells or pays by another name than its records
  ['which owners have more than two trucks?', 'Lori — kila mmiliki zaidi ya 2: '],
  ['owners wasio na gari hata moja', 'Wamiliki wa lori bila lori: '],
  ['weka miamala ya petty cash tunduma ya mwezi huu', 'Miamala — Petty cash Tunduma · mwezi huu: '],
  ['Compare november and december for me. Income, costs, what remains', 'Faida:\n• November 2026: '],
  // The ends of an order are no places
  [
    'list ya suppliers wote na pesa yetu iliyobaki kwao, panga kubwa kwenda ndogo',
    'Salio la suppliers, kubwa zaidi:\n• Rusumo',
  ],
  ['nipe wateja wanaodaiwa, mwenye deni ndogo awe wa kwanza', 'Invoice hazijalipwa, ndogo zaidi:\n'],
  ['madereva wote excel', '✓ 64 mstari kutoka Madereva — '],
  ['kodi ya yard na ofisi imelipwa?', 'Gharama za ofisi na yard za mwezi huu, za kodi: 2 '],
  ['bima salama tuliwaongezea lini', 'Miamala iliyotoka, ya top-up za suppliers — Bima Salama Insurance: 20'],
  ['matairi chakavu yameingiza ngapi mwezi uliopita', 'Miamala iliyoingia, ya matairi — "chakavu" · mwezi uliopita: '],
  ['invoice za t 810 oct', 'Invoice — t 810 · October '],
  ['school fees za owners mwezi uliopita', 'Personal expenses — "school" · mwezi uliopita: '],
  // A module in any words, a question behind a tale, and a file without somebody
  ['Fungua stoo', 'Sawa — nimefungua Stocks'],
  ['Gurudumu wanataka tulipe oda ya matairi, sikumbuki bei tuliyokubaliana. SO-0122 ni ngapi?', 'Order — SO-0122: '],
  // Whom the tale named, and when; and what somebody needs it for
  [
    'Godfrey amekuja mara tatu leo kuhusu welding gas. Ombi lake la malipo la welding gas ni kiasi gani?',
    'Maombi ya malipo — Godfrey Haule · ',
  ],
  [
    'Somebody moved money yesterday and nobody told me. How much went from Mizani to Ulinzi Escort?',
    'Balance transfers — Mizani Weighbridge Agents · Ulinzi Escort Services · jana: ',
  ],
  [
    'For the fuel reconciliation I need the total diesel expenses from 1 October to 15 October 2026',
    'Gharama za Diesel — 2026-10-01 – 2026-10-15: ',
  ],
  // Misspelt words also make a phrase.
  // What somebody is chooses among those of a town, and no condition is a mere tale.
  ['agent wetu wa border Tunduma anaitwa nani, na namba yake', 'Suppliers wa mpakani — Tunduma: simu '],
  ['nani anaendesha 919', 'Lori — T 919 DBP: dereva '],
  [
    'nataka gari ambazo ziko barabarani na bima imeisha, polisi wakizikamata ni faini yetu',
    'Hati za bima, zilizoisha, za lori zilizo safarini: ',
  ],
  // What is left out of the question would change the answer.
  ['invoice ambazo wateja hawajalipa hata senti moja', 'Invoice hazijalipwa, bila zilizolipwa sehemu: '],
  ['gari lipi linatusumbua zaidi kwa repair, kwa pesa?', 'Gharama za matengenezo — '],
  ['diesel mwezi wa tisa vs huu wa kumi', 'Gharama za Diesel:\n• September '],
  ['invoice kubwa kuliko zote ya mwezi huu ni ya nani', 'Invoice — mwezi huu, kubwa zaidi:\n• H'],
  ['topup za suppliers mwezi huu ni ngapi', 'Miamala ya top-up za suppliers — mwezi huu: '],
  ['karatasi za T 876 DPT ziko sawa?', 'Hati — T 876 DPT: 7'],
  ['insurance zilizoexpire za vichwa', 'Hati za bima, zilizoisha, za vichwa: '],
  ['trip gani imekaa muda mrefu zaidi bila kufungwa', 'Safari zilizo wazi, ya zamani zaidi:\n'],
  ['boss ana kikao na benki saa nane anataka kujua tunawadai wateja kiasi gani', 'Tunaowadai (invoice hazijalipwa '],
  [
    'servce contracts ambazo hazjalipwa kwa Iringa Roadside Garage',
    'Monthly expenses za service contract, ambazo hazijalipwa — Iringa ',
  ],
  ['Jumla ya deni la Pwani Clearing kwa leo', 'Invoice hazijalipwa — Pwani Clearing & Forwarding: '],
  ['1134 imefika wpi', 'Safari — 1134: '],
  // What chooses among them is heeded in any form, and what was taken back isn't asked.
  ['papers zilizo expire nipe zote', 'Hati zilizoisha: '],
  ["monthly truck bills we haven't paid yet", 'Monthly expenses ambazo hazijalipwa: '],
  ['deni la Karanga? never mind, what does Baobab owe', 'Invoice hazijalipwa — Baobab Timber: '],
  ['mzigo wa T 160 DXJ ni wa nani', 'Safari zilizo wazi — T 160 DXJ: mteja Baobab Timber'],
  // Both kinds are wanted, and of those that are named, one is asked for.
  ['LATRA zinazoisha wiki hii nipe za magari na trailer', 'Hati za LATRA — wiki hii: '],
  // It asks for plans, and makes none.
  ['ratiba za ripoti', 'Ratiba zako za ripoti:\n'],
  // Each condition has its place in the sentence; where several leave nothing, the reply tells what there is.
  [
    'gharama za T 103 DQC kwa Kibaha Tyre Centre',
    'Gharama — Kibaha Tyre Centre · T 103 DQC: hakuna.\n\nZilizopo:\n• Gharama — T 103 DQC: ',
  ],
  [
    'tuma list ya unpaid za twiga kwa omary pallangyo wa twiga, whatsapp',
    'Nita-export invoice list (unpaid, Twiga Tiles) — 7 ',
  ],
  ['tuma invoice ambazo hazijalipwa kwa twiga whatsapp', 'Nita-export invoice list (unpaid, Twiga Tiles) — 7 '],
  ['nipe gari zote ambazo ziko njiani na latra yake imeisha', 'Hati za LATRA, zilizoisha, za lori zilizo safarini: '],
  [
    'karanga oils wanadai walishalipa invoice yao ya tar 10 oct, cheki imelipwa au bado',
    'Invoice — Karanga Oils · 2026-10-10: ',
  ],
  [
    'nipe invoice zote za kopa na mlima ambazo bado, excel',
    '✓ Nafanya sasa.\n\n✓ 48 mstari kutoka Invoice hazijalipwa — ',
  ],
  ['hl-347 bado ngap', 'Invoice HL-0347 · '],
  [
    'nataka kuagiza battery, angalia store zimebaki ngapi na mara ya mwisho tulinunua kwa nani',
    'Stock — Battery 200 Ah: zimebaki 15\n',
  ],
  ['truck insurance hatujalipa', 'Monthly expenses za bima, ambazo hazijalipwa: '],
  // What is taken off is no file to hand out.
  ['madeni ya wateja ondoa Kopa Ridge', 'Invoice hazijalipwa — bila Kopa Ridge Mining: '],
  ['gharama za oktoba toa diesel', 'Gharama bila za Diesel — October '],
  [
    'mwezi uliopita diesel ya gari za harbo carriers tu ni ngapi, sio qim wala logistics',
    'Gharama za Diesel — HARBO CARRIERS · mwezi uliopita: ',
  ],
  ['invoices za oktoba sio zilizolipwa', 'Invoice hazijalipwa — October '],
  [
    'tumetumia kiasi gani kwa safari za Umoja Relief ambazo hazijaisha',
    'Gharama za safari zilizo wazi — Umoja Relief Logistics: ',
  ],
  [
    'Neema is writing to Twiga Tiles and wants the invoices that are open for them',
    'Invoice hazijalipwa — Twiga Tiles: ',
  ],
  // Whoever asks for a firm asks about its own, and never about everybody's.
  ['Juma wa Twiga Tiles anataka kujua wanadaiwa ngapi', 'Invoice hazijalipwa — Twiga Tiles: '],
  [
    'Naenda kwenye meeting na Jengo Cement, so I need to know how much they owe us na magari yao mangapi yapo njiani',
    'Invoice hazijalipwa — Jengo Cement Works: ',
  ],
  [
    'mara ya mwisho kumuongezea Iringa Roadside Garage hela ilikua lini',
    'Miamala iliyotoka, ya top-up za suppliers — ',
  ],
  [
    'Twiga Tiles wako hapa ofisini, nataka kujua wanadaiwa ngapi na gari zao ziko wapi',
    'Invoice hazijalipwa — Twiga Tiles: ',
  ],
  ['Is there money in the salary account for this month end?', 'Salio la benki — SALARY ACCOUNT: '],
  ['btw salio la fuel float?', 'Salio la benki — Fuel float: '],
  ['Open Baobab Timber profile', 'Sawa — nimefungua Customers.\nTafuta: Baobab Timber'],
  ['Is T 876 DGX documents all valid? passport, insurance, everything', 'Hati — T 876 DGX: '],
  ['T 876 DGX ina siku ngapi tangu iondoke', 'Safari zilizo wazi — T 876 DGX: safarini tangu '],
  ['mwezi uliopita tulitumia zaidi kwenye nini', 'Gharama — mwezi uliopita, kubwa zaidi:\n• Diesel: '],
  ['T 355 DNJ unpaid expenses', 'Gharama ambazo hazijalipwa — T 355 DNJ: '],
  ['personal expenses agnes maro', 'Personal expenses — Agnes Maro: '],
  ['ops account october imetoa kiasi gani', 'Miamala iliyotoka — HARBO LOGISTICS operations · October '],
  ['trucks goin to lubumbashi now', 'Safari zilizo wazi — Lubumbashi: '],
  ['email list ya madeni ya wateja kwa elisha', 'Barua pepe natuma kwenye mailbox ya kampuni tu'],
  // What for is no search text, and asks nothing.
  ['nifungulie invoices, nipange malipo', 'Sawa — nimefungua Invoices.\nNiulize'],
  [
    'wateja wenye invoice zaidi ya siku 30 hazijalipwa, jina na jumla, nianze kuwapigia simu leo',
    'Invoice hazijalipwa — zaidi ya siku 30: ',
  ],
  // The day is that of the meeting.
  ['Kesho nina kikao na Mlima Steel, nipe invoice zao', 'Invoice — Mlima Steel & Pipes: 27 '],
  ['Kesho asubuhi nahitaji invoice za Mlima Steel', 'Invoice — Mlima Steel & Pipes: 27 '],
  ['nahitaji invoice za Mlima Steel kwa ajili ya kikao cha leo', 'Invoice — Mlima Steel & Pipes: 27 '],
  // When it is needed, and when it was that somebody says thanks for
  [
    'Asante kwa jana. Leo nahitaji customer statement ya Mlima Steel, excel',
    'Exported 27 invoice row(s) and 13 payment(s) to Excel (all, Mlima Steel & Pipes).',
  ],
  // Numbers without their letters, a 0 or the stroke
  ['HL 347', 'Invoice HL-0347 · '],
  ['368 ya jengo imelipwa yote?', 'Invoice HC-0368 · '],
  // What is put in for somebody, he gets; trucks are no trips; and who stood there once may be gone.
  ['tumewawekea suppliers sh ngapi september', 'Miamala ya top-up za suppliers — September 2026: '],
  ['magari yasiyo na invoice hata moja mwezi huu', 'Invoice — mwezi huu: hakuna kabisa kwa lori '],
  ['249 DGQ alikaa boda siku ngapi', 'Siku za kusubiri mpakani — T 249 DGQ: siku 3\n'],
  ['hl347 ni ya gari gani', 'Invoice HL-0347 · '],
  ['kuna malipo yamekwama bank?', 'Miamala ambayo haijathibitishwa — '],
  ['vibali vilivyoexipre', 'Hati zilizoisha: '],
  ['nuru isaka unpaid za september', 'Tunadaiwa na Nuru Petroleum Isaka · September 2026:'],
  // Tomorrow it shall be done, and the orders are there today.
  ['nataka kumaliza order zote za Gurudumu kesho, zimebaki ngapi', 'Order hazijalipwa — Gurudumu Tyres: '],
  ['operations ina hela ya kutosha?', 'Salio la benki — HARBO LOGISTICS operations: '],
  ['suplier gani pesa yetu iko chini ya mil 5', 'Salio la suppliers — chini ya TZS 5,000,000: '],
  // Who gets money says what it is.
  ['lini tumeweka hela kibaha tyre mwisho', 'Miamala iliyotoka, ya top-up za suppliers — Kibaha Tyre Centre: '],
  [
    'Before I go to the bank: petty cash zote mbili, lini ziliwekewa hela mara ya mwisho na kiasi gani',
    'Miamala iliyoingia — Petty cash Dar es Salaam · Petty cash Tunduma: 2 ',
  ],
  ['lini ziliwekewa hela mara ya mwisho', 'Sijapata jibu'],
  ['gari gani na sh ngapi kila moja', 'Sijapata jibu'],
  ['wateja waliolipa nusu', 'Invoice zilizolipwa sehemu: '],
  ['balance ya CRDB', 'Sijapata akaunti wala jina "CRDB" kwenye mfumo.'],
  [
    'weighbridge subscription za Mizani zinazodaiwa, nipe gari na kiasi',
    'Monthly expenses ambazo hazijalipwa — Mizani Weighbridge Agents: ',
  ],
  ['collections from customers august', 'Malipo yaliyopokelewa — August '],
  ['gharama za mwezi uliopita, mafuta hapana', 'Gharama bila za Diesel — mwezi uliopita: '],
  // Without a list, it would change a record.
  ['ondoa mteja Kopa Ridge', 'Hilo lingebadilisha data ya kampuni'],
  ['invoice ambazo hazijalipwa, Kopa asiwepo', 'Invoice hazijalipwa — bila Kopa Ridge Mining: '],
  // Funds and accounts are filled, customers are not.
  [
    'Mara ya mwisho tuliongeza kiasi gani kwenye fund ya Bima Salama?',
    'Miamala iliyotoka, ya top-up za suppliers — Bima Salama Insurance: 1 · ',
  ],
  ['petty cash dar iliongezwa lini mara ya mwisho', 'Miamala iliyoingia — Petty cash Dar es Salaam: '],
  ['tumeongeza wateja wangapi mwezi huu', 'Sijapata jibu '],
  ['how much is left to pay Kibaha Tyre Centre', 'Tunadaiwa na Kibaha Tyre Centre:'],
  // Up to today means all days, who gets a mail comes first, and a road is nobody who lives there.
  ['escort tumelipia kiasi gani hadi leo', 'Gharama za escort — hadi leo: '],
  ['email grace unpaid stock orders as excel', 'Barua pepe natuma kwenye mailbox ya kampuni tu'],
  [
    'Traffic wanakamata sana Morogoro road wiki hii. nataka kujua magari yaliyo safarini ambayo bima imeisha',
    'Hati za bima, zilizoisha, za lori zilizo safarini: 5\n',
  ],
  // What is asked for is ranked, or told: the garage and no single repair, the account and no phone, the truck and no road.
  ['garage ipi imekula hela nyingi ya repair', 'Gharama za matengenezo, kubwa zaidi:\n• Morogoro Diesel Clinic: '],
  [
    'wateja gani wamelipa chini ya milioni kumi october',
    'Malipo yaliyopokelewa — kila mteja chini ya TZS 10,000,000 · October 2026: ',
  ],
  ['which truck has been longest on its current trip', 'Safari zilizo wazi, ya zamani zaidi:\n• T 506 DAK'],
  ['account number ya QIM ya shilingi', 'Salio la benki — QIM TRANSPORT collections'],
  ['gari iliyobeba HC-0350 ipo wapi', 'Safari — HC-0350: lori T 876 DGX · Kasumbalesa'],
  [
    'COMESA ya horse imeisha za magari yaliyo safarini',
    'Hati za COMESA, zilizoisha, za lori zilizo safarini, za vichwa: 2',
  ],
  [
    'fuel float iliwekwa hela lini mara ya mwisho',
    'Miamala iliyoingia — Fuel float: hakuna iliyoandikwa kwenye mfumo.\n\nSalio',
  ],
  // What didn't happen then, and is no debt of now
  ['nani hakulipa jana', 'Malipo yaliyopokelewa — jana: hakuna kabisa kwa wateja '],
  ['wateja ambao hawakulipa kitu wiki iliyopita', 'Malipo yaliyopokelewa — wiki iliyopita: hakuna kabisa kwa wateja '],
  [
    'T 229 DFC september liliingiza ngapi, likatumia ngapi na likabaki na ngapi',
    'Faida — T 229 DFC · September 2026: ',
  ],
  ['mwezi uliopita tuliingiza ngapi, tukatumia ngapi na tukabaki na ngapi', 'Faida — mwezi uliopita: '],
  [
    'how much did T 229 DFC make last month, how much did it spend and what was left',
    'Faida — T 229 DFC · mwezi uliopita: ',
  ],
  ['tumebaki na ngapi', 'Salio la benki: akaunti '],
  ['Deogratias anarudi lini', 'Likizo — Deogratias Mbilinyi: anarudi '],
  ['dereva Hamisi Minja anarudi lini', 'Safari zilizo wazi — Hamisi Minja: 1 '],
  ['spea gani zinakaribia kuisha', 'Stock ya vipuri, ndogo zaidi:'],
  ['lini mara ya mwisho tulitop up Bima Salama', 'Miamala iliyotoka, ya top-up za suppliers — Bima Salama Insurance: '],
  [
    'tairi za 315/80 ziko ngapi na za 12.00 ngapi',
    'Stock ya matairi — Tyre 315/80 R22.5 · Tyre 12.00 R20: 38 · TZS 24,720,000\n',
  ],
  ['SO-0119 ishalipwa', 'Order — SO-0119: bado '],
  ['money in QIM collections this month', 'Miamala iliyoingia — QIM TRANSPORT collections · mwezi huu: '],
  ['CRDB tuna sh ngapi', 'Sijapata akaunti wala jina "CRDB" kwenye mfumo.'],
  [
    'Mariam Shayo ameomba hela gani ambazo bado hatujajibu',
    'Maombi ya malipo ambayo hayajaidhinishwa — Mariam Shayo: ',
  ],
  [
    'magari matano yaliyotumia hela nyingi mwezi uliopita, trip expenses tu usiweke za mwezi, anza na kubwa',
    'Gharama — mwezi uliopita, kubwa zaidi:\n• T ',
  ],
  // A truck earns or doesn't, all are also those that stand at home, and what a tale is about is what is asked.
  [
    'boss anauliza kama T 321 DVG inalipa. Nipe mapato, gharama za safari na za mwezi uliopita',
    'Faida — T 321 DVG · mwezi uliopita: ',
  ],
  ['Mariam Shayo ananipigia, nipe gari zake zote, kila moja ilipo na dereva wake', 'Lori — Mariam Shayo: 13 '],
  // Behind a story, it is asked of whoever that speaks of, and of what it says nothing else.
  [
    'Our driver Charles Tarimo phoned from the road saying his tyre burst near the border, which truck is he driving?',
    'Lori — Charles Tarimo: lori T 919 DBP',
  ],
  [
    'Jamani yule dada wa Karanga Oils amenipigia simu asubuhi hii anasema wao wameshalipa kila kitu mwezi huu na hawana deni, sasa mimi nataka kujua kwenye vitabu vyetu bado wanaonekana wanadaiwa invoice zipi?',
    'Invoice hazijalipwa — Karanga Oils: ',
  ],
  [
    'Mteja mmoja amenipigia akiuliza kuhusu invoice HL-0347 na sikuwa na kompyuta, imelipwa au bado?',
    'Invoice HL-0347 · Twiga Tiles',
  ],
  [
    'Kwa kuwa mafuta yamepanda bei na madereva wanalalamika, T 403 DGH imetumia mafuta ya shilingi ngapi safari hii?',
    'Gharama za Diesel, za safari hii — T 403 DGH: ',
  ],
  [
    'T 748 DUG iko mpakani wanaulizia COMESA na insurance yake kama bado ziko valid, angalia haraka',
    'Hati za COMESA, za bima — T 748 DUG: ',
  ],
  ['Hiyo statement ya Ziwa nimeshaipata, asante sana', 'Sawa. Ukihitaji kingine, sema tu.'],
  ['nikumbushe tarehe 4 januari kumpigia Jengo Cement kuhusu HC-0269', 'Siwezi kufuatilia na kukujulisha baadaye'],
  ['naipeleka benki tarehe 5, nikumbushe siku hiyo saa tatu asubuhi', 'Siwezi kufuatilia na kukujulisha baadaye'],
  ['dereva wa T 402 DAB anasema hajapewa posho, tumempa ngapi', 'Gharama za posho — T 402 DAB: '],
  ['invoice za Twiga zote, hata zilizolipwa', 'Invoice — Twiga Tiles: '],
  ['salio la benki zote na petty cash zote', 'Salio la benki: '],
  ['ile withdrawal ya 18m ya operations imepita', 'Miamala — HARBO LOGISTICS operations'],
  [
    'diesel ya T 636 DEX tarehe 13 oktoba naiona imeandikwa mara tatu, ni lita ngapi kwa jumla',
    'Gharama za Diesel — T 636 DEX · 20',
  ],
  ['Wateja wetu wote ni akina nani', 'Wateja: 14'],
  ['Mbona madereva hawajalipwa?', 'Mishahara ya mwezi huu, ambayo haijalipwa, ya madereva: '],
  // A list is made for somebody, an hour is when it is needed, "from" a month is that month, and a paper of the tale is asked about.
  ['umoja relief wanaomba statement yao, unaweza kunitengenezea pdf?', 'Exported '],
  [
    'orodha ya wateja wanaodaiwa zaidi ya dola elfu thelathini, mwisho saa kumi na mbili na nusu',
    'Invoice hazijalipwa — kila mteja zaidi ya USD 30,000: ',
  ],
  ["what's still unpaid from November?", 'Invoice hazijalipwa — November 2026: '],
  ['103 dqc anasema polisi wamemkamata latra, kweli imeisha?', 'Hati za LATRA — T 103 DQC: '],
  ['lubumbashi tumeenda mara ngapi december', 'Safari — Lubumbashi · December 2026: 17 · '],
  ['transfers za salio kati ya suppliers leo', 'Balance transfers — leo: '],
  // However it is said that something shall not be put in, it is left out, and asks nothing itself.
  [
    'Nipe list ya invoice za HARBO CARRIERS ambazo hazijalipwa, lakini usiweke za Kopa na za Mlima',
    'Invoice hazijalipwa — HARBO CARRIERS · bila Kopa Ridge Mining · bila Mlima Steel & Pipes: ',
  ],
  [
    'Unpaid invoices of HARBO LOGISTICS, please do not put Baobab in',
    'Invoice hazijalipwa — HARBO LOGISTICS · bila Baobab Timber: ',
  ],
  [
    'nionyeshe magari yaliyo safarini ila yale ya Kopa na ya Jengo usiyaweke',
    'Safari zilizo wazi — bila Kopa Ridge Mining · bila Jengo Cement Works: ',
  ],
  [
    'unpaid invoices of HARBO LOGISTICS, leave Twiga and Karanga out of it please',
    'Invoice hazijalipwa — HARBO LOGISTICS · bila Twiga Tiles · bila Karanga Oils: ',
  ],
  ['gharama za mwezi huu, usijumlishe diesel', 'Gharama bila za Diesel — mwezi huu: '],
  // What is told around a question that needs none of it, and what nobody wants to happen, chooses nothing.
  [
    'Nisaidie kupanga malipo ya wiki hii, nina cash kidogo. Fundi Truck Spares tunadaiwa nao ngapi ya oda?',
    'Tunadaiwa na Fundi Truck Spares:\n',
  ],
  [
    'Mteja wa Twiga kapiga simu mara tatu leo anauliza mzigo wake wa Lubumbashi uko wapi, mimi nimetoka likizo jana sijui hata gari gani imebeba',
    'Safari zilizo wazi — Twiga Tiles · Lubumbashi: ',
  ],
  [
    'Bima ya T 221 DVF inaisha lini? Dereva yuko Kigali anapakia na sitaki akamatwe Rusumo akirudi',
    'Hati za bima — T 221 DVF: ',
  ],
  ['Mkumbo ananiambia escort inatumaliza. Mwezi huu escort ni sh ngapi?', 'Gharama za escort — mwezi huu: '],
  ['Mkumbo ananiambia gari yake imekwama, iko wapi?', '"Mkumbo" ni yupi?\n'],
  ['which trucks are just sitting in the yard, no trip', 'Lori tayari kwa mzigo'],
  // What goods and money are near to is no end of a paper, and a truck has no entries that somebody changes.
  ['ni vitu gani viko karibu kuisha stoo', 'Stock, ndogo zaidi:'],
  ['T 321 DVG alibadilisha tairi lini', 'Gharama za matairi — T 321 DVG: '],
  ['Show me the Nyota account', 'Invoice hazijalipwa — Nyota Fertilisers: '],
  ['Linganisha gharama za wiki iliyopita na ile ya kabla yake tafadhali', 'Gharama:\n'],
  ['how much did we collect from customers last month', 'Malipo yaliyopokelewa — mwezi uliopita: '],
  ['till ya Tunduma imebaki na ngapi', 'Salio la benki — Petty cash Tunduma: '],
  // Of a customer, such digits are the end of an invoice's number, and a truck's only where he has none.
  ['Umoja Relief washalipia ile ya 381?', 'Invoice QT-0381 '],
])('"%s" is understood', async (words, reply) => {
  const talk = startTalk('CEO', books);
  const { message } = await talk.says(words);
  expect(message.slice(0, reply.length)).toBe(reply);
  expect(talk.side.bookings).toEqual([]);
});

test.each([
  // "Jumla" of trucks is how many there are, and what stands within a phrase changes nothing of it.
  ['tuna magari mangapi jumla', 'Lori: '],
  ['Baobab Timber wapo wapi na sanduku lao la posta ni namba ngapi?', 'Baobab Timber:\n• Simu: '],
  [
    `Invoice za Kopa Ridge mwezi huu wa ${Number(businessDay().slice(5, 7))}`,
    'Invoice — Kopa Ridge Mining · mwezi huu: ',
  ],
  [
    'when did we last send money to Iringa Roadside Garage and how much',
    'Miamala iliyotoka — Iringa Roadside Garage: ',
  ],
  ['Juma wa Twiga Tiles amepiga simu, nataka kujua wanadaiwa ngapi', 'Invoice hazijalipwa — Twiga Tiles: '],
  // Whoever has finished his work pays nothing.
  ['T 221 DVF imemaliza kushusha jana', 'Safari zilizoshusha — T 221 DVF · jana'],
  ['when did Twiga Tiles last send money', 'Malipo yaliyopokelewa — Twiga Tiles: '],
  ['gharama za magari yote ya Novemba sio T 402 DAB', 'Gharama — bila T 402 DAB · November 2026: '],
  ['Kopa Ridge wanauliza gari za Ndola ziko wapi', 'Safari zilizo wazi — Kopa Ridge Mining · Ndola: '],
  ['Which trucks have insurance or permits expiring in January?', 'Hati za bima, za LATRA, za COMESA — January '],
  ['dani la tanganika lake tradas ni shngapi', 'Invoice hazijalipwa — Tanganyika Lake Traders: '],
  ['hw mch does tanganika lake tradrs ow us', 'Invoice hazijalipwa — Tanganyika Lake Traders: '],
  ['magari mangapi yapo mpakani wiki hii', 'Safari zilizo wazi, mpakani: '],
  // Of a load, whose it is and where it goes.
  [
    'Mteja wa Nyota Fertilisers analalamika kwamba mzigo wake wa Mwanza umechelewa sana, hebu niangalizie gari lake limefika wapi',
    'Safari zilizo wazi — Nyota Fertilisers · Mwanza: ',
  ],
  ['Twiga Tiles wanauliza mzigo wao wa Ndola, gari lao lipo wapi', ' — Twiga Tiles · Ndola: '],
  ['mteja Kopa anasema ameshalipa HL-0357 na HL-0292, ni kweli?', '\n• HL-0357 · '],
  ['Halima Omari amechukua likizo siku ngapi mwaka huu', 'Likizo — Halima Omari · mwaka huu'],
  ['Abdallah Athumani mwenye gari anataka statement yake, mtengenezee pdf', 'Truck owner report exported for Abdallah'],
  ['HC-0375 ni ya safari gani', ' · safari 1122'],
  ['HC-0375 na QT-0381 za umoja relief zimeingia hela?', '\n• Zimelipwa: USD 2,100 · bado: USD 8,900'],
  ['kopa ridge watalipa lini', '\n• Watalipa lini, rekodi hazisemi.'],
  ['What percentage of our fleet is standing idle today?', ' kati ya 60 (40%), bila 4 zisizotumika'],
  // What is still open of the months before is told with this one's.
  ['rent ya yard tumelipa?', ' ambazo hazijalipwa — miezi 6 iliyopita: '],
  [
    'Kesho gari tano zinajaza mafuta Tunduma, hela yetu pale kwa Nuru ni kiasi gani na tunadaiwa kiasi gani',
    'Pesa yetu iliyobaki kwao: TZS 4,500,000, haitoshi: pungufu TZS 61,746,630',
  ],
  // Two questions stay two, and why somebody asks chooses nothing.
  ['Baobab wanadaiwa ngapi, na T 632 DFU yenye mzigo wao imefika wapi?', '\n\nSafari zilizo wazi — T 632 DFU: '],
  ['Esther Swai ana gari ngapi na ziko wapi maana amenipigia tangu jana', 'Lori — Esther Swai: 2 · '],
  ['hii safari ya T 816 DQV inatuingizia ngapi na imekula ngapi', '\n\nGharama za safari hii — T 816 DQV: 3 '],
  [
    'Kopa Ridge wamesema watatulipa deni lao la dola wiki ijayo, hebu nambie ni dola ngapi ili nisikosee',
    'Invoice hazijalipwa — Kopa Ridge Mining · USD: ',
  ],
  // Who was named once holds for all that is asked.
  [
    'mwenye 229 DFC anasema gari halimpi faida, mwezi uliopita liliingiza ngapi, likatumia ngapi na likabaki na ngapi',
    'Faida — T 229 DFC · mwezi uliopita: ',
  ],
  [
    'Mlima Steel wana invoice ngapi october na malipo ngapi',
    '\n\nMalipo yaliyopokelewa — Mlima Steel & Pipes · October 2026: ',
  ],
  // The money at one branch pays nothing at the other.
  ['Nuru tunduma na isaka wanatudai kiasi gani', 'TZS 32,430,000, haitoshi: pungufu TZS 40,308,425\n\nJumla '],
  ['posho ya safari 1076-1', 'Gharama za posho — 1076-1: 1 '],
  ['malipo ya PR-0006 ni ya nini', 'Maombi ya malipo — PR-0006: '],
  ['T 945 DUC ni aina gani', ' · Tembo TX 440 · '],
  ['bima ya T 816 DQV ni ya kampuni gani', 'Imetolewa na Bima Salama Insurance'],
  ['Halima Omari yupo idara gani', ' · idara Office'],
  // Two drivers have this name.
  ['frank mfinanga simu yake', '• Simu: 0700341332\n• Lori: T 790 DAW'],
  // It has arrived, and its day of unloading stands there already.
  ['T 402 DAB imeshusha ndola?', ' T 402 DAB: hakuna.\n\nSafari zilizo wazi — T 402 DAB: 1 '],
  ['service contract ya T281DWZ ishalipwa?', ' · bado TZS '],
  [
    'report ya owner charles mfinanga mwezi uliopita',
    'Haimo kwenye faida hii:\n• Personal expenses — Charles Mfinanga',
  ],
  [
    'kikao cha bodi kesho, nahitaji jumla ya invoice za mwezi uliopita na mwezi huu, zilizolipwa na zilizobaki kwa kila mwezi',
    ' · bado: ',
  ],
  [
    'diesel ya T 103 DNG na T 103 DQC mwezi uliopita na mwezi huu, ipi imetumia zaidi',
    'T 103 DNG · T 103 DQC:\n• T 103 D',
  ],
  ['pesa iliyoingia na kutoka operations mwezi uliopita', ' · imeingia TZS '],
  ['leo tumeingiza shilingi ngapi na kutoa ngapi', '\n\nMiamala iliyotoka — leo: '],
  ['leseni za magari zilizoisha', 'Hati za LATRA, zilizoisha: '],
  // Also those that have none at all
  ['gari zisizo na inspection certificate', '\n• T 816 DQV · Inspection certificate · haijaandikwa\n'],
  // What waits hasn't gone out.
  ['owners wamelipwa weekly share kiasi gani mwezi huu', ' haijathibitishwa)\n'],
  ['ada za mwezi huu', '\n• Selcom: TZS '],
  ['nataka invoice ambazo hazijalipwa ziwe za dola tu', 'Invoice hazijalipwa — USD: '],
  ['spare ya T 229 DFC kwa Fundi tulilipa shilingi ngapi', 'TZS 1,460,000 · zaidi ya bei: TZS 730,000'],
  ['Mto Copper wana invoice za shilingi zaidi ya milioni 500 ambazo hazijalipwa', ' + USD '],
  ['gharama gani tumelipa mara mbili', ' · Spare parts · Fundi Truck Spares · TZS 730,000 · imelipwa TZS 1,460,000'],
  ['tulibadilisha dola lini mara ya mwisho', ' → TZS 67,600,000 · TZS 2,600 kwa dola · '],
  // Selcom's payments to them came later.
  ['lini mara ya mwisho tumetoa hela benki kuwawekea mkuki chalinze', ' · −TZS 17,600,000 · '],
  ['Hamisi Sabuni alituma location, ilionesha yuko wapi', ': Weighbridge before Dar es Salaam\n'],
  ['breakdown ngapi hazijatatuliwa', ' · anayeshughulikia bado hakuna'],
  ['jana na leo balance transfers zipi zimefanyika', ' · Mizani Weighbridge Agents → Ulinzi Escort Services · '],
  // The time that is named once is that of all questions, except of what stands now.
  ['muhtasari wa september: invoice za kiasi gani, wateja wamelipa ngapi na gharama ngapi', '\n\nGharama — September '],
  ['Tumetoa invoice ngapi september? Wateja wamelipa ngapi?', '\n\nMalipo yaliyopokelewa — September 2026: '],
  ['invoice ngapi, malipo ngapi leo', 'Invoice — leo: '],
  ['How many invoices did we issue in August? Who is our biggest debtor?', '\n\nInvoice hazijalipwa, kubwa zaidi:'],
  // A town, and no supplier who is called after it
  ['Mariam Shayo analalamika pesa ya kiwanja cha Kibaha. Aliomba ngapi, imebaki ngapi?', ', bado TZS 4,000,000'],
  // What no record tells is said so, beside what is known.
  // Its letters are no euros.
  ['gari linalovuta trela T 426 EUR', 'Lori — T 426 EUR: lori T 783 DXA\n'],
  ['which trucks are headed for Lubumbashi', '\n• T 103 DNG · '],
  ['show me trucks ambazo driver hana', 'Lori bila dereva: '],
  ['what are we charging the customer for the current trip of T 816 DQV', 'Invoice za safari hii — T 816 DQV: '],
  ['t160dxj atafika lusaka lini', '\n• Siku ya kufika haiandikwi kwenye mfumo.\n'],
  ['Bima Salama tunadaiwa ngapi', ', inatosha kulipa yote'],
  // A list and a kind of file say all
  ['twiga tiles statement pdf', ' payment(s) to PDF (all, Twiga Tiles)'],
  ['statement of account karanga oils, pdf', ' payment(s) to PDF (all, Karanga Oils)'],
  ['nambari ya simu ya mtu wa umoja relief', '\n• Mtu wa kuwasiliana: Thomas Urio'],
  ['hela ya tairi kuukuu mwezi uliopita', ' · Sale of used tyres · '],
  ['statement ya Gurudumu ya october pdf', ' exported for Gurudumu Tyres, October 2026 (PDF).'],
  ['Pwani Clearing statement ya sept na oct pdf', ' mstari kutoka Invoice — Pwani Clearing & Forwarding — September '],
  ['invoice zote za mwezi huu weka kwenye excel, ila sio za Kopa Ridge', ' mstari kutoka Invoice — bila Kopa Ridge '],
  ['Simba, Tembo na Nyati, malori mengi ni ya kampuni ipi', ', kubwa zaidi:\n• Simba: 36 '],
  ['gari zilizo barabarani ambazo bima imeisha nitajie plate na dereva', '. · dereva '],
  // What isn't given, assigned or fitted is lacking.
  ['Naomba orodha ya malori ambayo hayajapangiwa dereva', 'Lori bila dereva: '],
  ['Safari zipi za Nyota Fertilisers bado hazijainvoiciwa', 'Going/return bila invoice — Nyota Fertilisers: '],
  ['Which trucks have arrived and are waiting to offload?', 'Safari zilizo wazi, ambazo hazijashusha: '],
  ['when did the current trip of T 249 DGQ start', ' — T 249 DGQ: 20'],
  ['gharama kubwa ya safari mwezi uliopita ni ipi', 'Gharama — mwezi uliopita, kubwa zaidi:\n• 20'],
  ['salio la kulipa kwa diesel ya mwezi uliopita', 'Gharama za Diesel, ambazo hazijalipwa — mwezi uliopita: '],
  ['truck insurance costs of last month please', 'Monthly expenses za bima — mwezi uliopita: '],
  ['Esther Swai ni mmiliki wa gari zipi', 'Lori — Esther Swai: lori '],
  ['Naomba kujua magari yanayomilikiwa na Bi. Esther Swai.', 'Lori — Esther Swai: lori '],
  ['Kati ya gari zilizo njiani, ipi ilianza safari mapema zaidi', 'Safari zilizo wazi, zilizoanza, ya zamani zaidi'],
  ['gharama za kutengeneza T 619 DKW mwezi uliopita', 'Gharama za matengenezo — T 619 DKW · mwezi uliopita'],
  ['lita moja ya mafuta ilikuwa wastani wa shilingi ngapi mwezi uliopita', ' kwa lita'],
  ['When was Petty cash Tunduma last topped up?', 'Miamala iliyoingia — Petty cash Tunduma: '],
  ['Naomba kuthibitisha kama ankara HL-0357 imelipwa', 'Invoice HL-0357 · '],
  ['Kampuni inadaiwa kiasi gani na Kibaha Tyre Centre', 'Tunadaiwa na Kibaha Tyre Centre:'],
  ['when did we last move money from QIM dollars to collections', ' · QIM TRANSPORT dollars · '],
  ['last transfer from operations to petty cash Tunduma', ' · HARBO LOGISTICS operations · '],
  ['Simba Cement wana deni gani kwetu?', 'Sijapata mteja "Simba Cement" kwenye mfumo.'],
  ['Email Nyota Fertilisers the invoice HL-0383 please', 'Kwa wengine situmi mwenyewe, sijatuma chochote.'],
  ['operations ina hela ya kutosha kulipa milioni 95?', 'Inatosha: itabaki TZS '],
  ['salary account ina hela ya kutosha kuwalipa watu wote kesho?', 'mishahara ya mwezi huu ambayo haijalipwa: TZS '],
  ['rate ya dola benki leo ni ngapi', 'Bei ya leo ya benki haiko kwenye mfumo. Dola moja ni TZS '],
  ['which trucks had no trip at all in december', '\n\nNa 4 ambazo hazitumiki: T 948 DHV, '],
  // Only whom it names is looked for.
  ['expenses alizoingiza halima jana', 'Gharama zilizoandikwa — Halima Omari · jana: 17 '],
  // What there is, less what shall be paid
  ['Petty cash Tunduma inatosha kulipa SO-0123?', 'Haitoshi: pungufu TZS '],
  ['if we take 20,000 dollars out of harbo dollars how much is left?', 'Inatosha: itabaki USD '],
  ['can we pay Bima Salama from their balance?', 'deni la Bima Salama Insurance: TZS '],
  ['mafuta yetu ya Nuru Isaka yataisha lini?', ' kwa siku, kama siku 30 zilizopita)'],
  // How long customers take to pay, and not what they have paid
  ['Umoja wanachukua muda gani kulipa invoice?', 'Hulipa baada ya muda gani — Umoja Relief Logistics:\n'],
  ['which customers pay us the slowest?', 'Hulipa baada ya muda gani, wa polepole kwanza:\n• '],
  ['Kopa wamelipa siku ngapi zilizopita?', 'Malipo yaliyopokelewa — Kopa Ridge Mining'],
  ['nipe namba ya watu wa spea', 'Suppliers wa spare parts: simu 0700547791'],
  // What was said is held against what the books have
  ['is it true that Kopa owes us 70,000 dollars?', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ['did we invoice Mto twice for the same trip?', 'iliyotozwa zaidi ya mara moja — Mto Copper Traders: hakuna.'],
  ['which trucks did not move last month?', 'Lori bila safari — mwezi uliopita: '],
  ['lori zipi hazijatembea mwezi huu', 'Lori bila safari — mwezi huu: '],
  ['nani yuko free tumpe 783', 'Madereva bila safari: '],
  ['bima za mwezi ujao zitatucost ngapi roughly', 'kwa bei za mara ya mwisho: TZS '],
  ['bima za mwezi uliopita ziligharimu ngapi', 'Monthly expenses za bima — mwezi uliopita: '],
  ['gharama za border mwezi huu vs uliopita', '\n• mwezi uliopita: '],
  [
    'average price per litre this month at Mkuki Makambako',
    'Gharama za Diesel — Mkuki Energies Makambako · mwezi huu: TZS ',
  ],
  ['QIM TRANSPORT dollars inatumia account number ipi', ': namba 03258792527'],
  // Who asks for a list gets its rows, and who asks for people gets theirs.
  ['List all customer invoices older than 30 days that are still unpaid', ')\n• '],
  ['list customers with unpaid invoices', ')\n\n• Kopa Ridge Mining: '],
  ['orders za spea na matairi ambazo bado hatujalipa', '\n• SO-0123 · '],
  // To many, tyres are spare parts, too.
  [
    'oda za spea ambazo hatujalipa Fundi Truck Spares',
    '\n\nMbali na hizo: Order hazijalipwa, za matairi — Fundi Truck Spares: ',
  ],
  // Two limits hold together, whichever list tells them.
  ['lori zisizo na trailer zilizo mpakani ni zipi', 'Safari zilizo wazi, mpakani, bila trailer'],
  ['safari ya sasa ya T 379 DMG inaleta faida gani', 'Faida ya safari hii — T 379 DMG: '],
  [
    'kati ya safari zilizoanza mwezi uliopita ipi ina gharama kubwa zaidi',
    'Gharama za safari zilizoanza — mwezi uliopita, kubwa zaidi:\n• 1',
  ],
  [
    'bima za magari na service contract za mwezi uliopita, ipi kubwa zaidi',
    'Monthly expenses za bima, za service contract — mwezi uliopita, kubwa zaidi:\n• Truck insurance: ',
  ],
  ['spea za laki sita kwenda juu za mwezi uliopita', 'Gharama za spare parts — kuanzia TZS 600,000 · mwezi uliopita'],
  // "Kazini" is on the road for a truck, and why it stands is told by how it stands.
  ['gari gani zipo kazini leo', 'Lori safarini — leo: '],
  ['kwa nini T 783 DXA imesimama', 'Safari ya sasa: hakuna safari wazi'],
  // Who says that an invoice is paid hears whether it is.
  [
    'Jengo cement wanasema invoice ya tarehe 14 december wameshalipa, mbona mimi naona bado? hebu cheki',
    'Invoice — Jengo Cement Works · 20',
  ],
  // Whatever returns goes home: the town is where it comes from.
  ['magari yanayorudi Lubumbashi', 'Safari zilizo wazi, za kurudi — Lubumbashi: 6 '],
  // Who told it, and where the asker was, limits nothing: there is no "none" of these.
  [
    'Godfrey says some diesel requests are waiting, how many and from whom?',
    'Maombi ya diesel ambayo hayajaidhinishwa: ',
  ],
  ['Elisha alisema kuna bima zimeisha, zipi hizo?', 'Hati za bima, zilizoisha: '],
  ['Nilikuwa Arusha wiki iliyopita na boss. Kuna gari yoyote imeharibika?', 'Ubovu ulioripotiwa: '],
  ['tulisikia Kigoma kuna mzigo wa Nyota unaenda Mwanza, gari gani imebeba', 'Sijapata jibu la swali hilo'],
  [
    'We met Mshumaa Household last week. Do they owe us anything?',
    'Invoice hazijalipwa — Mshumaa Household Goods: hakuna',
  ],
  // What every such file holds needn't be asked for.
  ['Andaa statement ya Jengo Cement pdf, weka na malipo yao', ' payment(s) to PDF (all, Jengo Cement Works)'],
  [
    'Kesho nina kikao na benki, nitengenezee excel yenye wateja wote na madeni yao, shilingi na dola kwenye column tofauti',
    ' mstari kutoka Invoice hazijalipwa — ime-export kama Excel.',
  ],
  [
    'Download the book of QIM TRANSPORT collections for december in excel',
    ' kutoka Miamala — QIM TRANSPORT collections · ',
  ],
  ['payroll ya mwezi uliopita imeshaidhinishwa?', ': imeidhinishwa · '],
  ['Mlima Steel wanasema deni lao ni dola 40,000 tu. Sisi tuna ngapi?', 'Invoice hazijalipwa — Mlima Steel'],
  ['How much of our money is lying with fuel stations?', 'Salio la suppliers wa mafuta: '],
  // Beside a balance, what is still to be paid tells whether it suffices.
  ['Salary account ina kiasi gani, na je itatosha kulipa mishahara ya december?', ' ambayo haijalipwa: TZS '],
  ['Fundi anasema kuna gari mbili zinahitaji tairi, je store tumebakiwa na tairi mpya ngapi', 'Stock ya matairi: '],
  // The last sentence asks of what the tale has named.
  [
    'Kuna mtu wa Ziwa Grain amenipigia asubuhi analalamika, hebu niangalizie tunamdai kiasi gani hasa',
    'Invoice hazijalipwa — Ziwa Grain Millers: ',
  ],
  [
    'Their new accountant swears to Josephine that HL-0337 is settled. I doubt it. How much is still open on that invoice?',
    'Invoice HL-0337 · ',
  ],
  [
    'Niliongea na Emmanuel jana kuhusu ofisi ya Tunduma. Petty cash yao ina kiasi gani?',
    'Salio la benki — Petty cash Tunduma: ',
  ],
  [
    "Driver called from the Kibaha Tyre Centre yard, they won't release his tyres. How much is our debt there?",
    'Tunadaiwa na Kibaha Tyre Centre:',
  ],
  [
    'Nyota Fertilisers wamepiga simu wakisema hawajaona invoice yao ya mwisho. Ni namba gani hiyo?',
    'Invoice — Nyota Fertilisers: 1 · ',
  ],
  [
    'Tumewapa hawa wauza mafuta pesa nyingi. Ukiwajumlisha wote, bado wana pesa zetu kiasi gani?',
    'Salio la suppliers wa mafuta: ',
  ],
  [
    'Mwanasheria wetu ataandika barua kwa mteja mwenye deni kubwa kuliko wote, nimpe jina gani?',
    'Invoice hazijalipwa, kubwa zaidi:\n• Kopa Ridge',
  ],
  ['Nataka kuanza na deni la zamani zaidi, ni invoice namba gani?', 'Invoice hazijalipwa, ya zamani zaidi:'],
  ['Please settle the whole of order SO-0122 out of HARBO LOGISTICS operations.', 'kwenye Order Payments'],
  // The day is that of the story: who drives a truck, and what is free, is asked of today.
  ['Juzi tulikosea kumlipa dereva. Dereva wa T 816 DQV ni nani?', 'Lori — T 816 DQV: dereva Hamisi Minja'],
  ['Kuna mteja anataka gari kesho. Gari zipi ziko free?', 'Magari yanayoweza kupakiwa'],
  // "Until", and no border
  ['repair za magari toka mwezi uliopita mpk leo, nani alitengeneza', 'Gharama za matengenezo — '],
  ['Leseni ya udereva ya Jackson Fungo ni halali mpaka tarehe gani', 'za leseni — Jackson Fungo: '],
  [
    "Please give me the names of the drivers who don't have a truck assigned to them at all",
    'Madereva bila lori: 4\n• Bakari Makame',
  ],
  // Those that have run out are told, too.
  ['please check if all documents of T 476 DMU are still valid', 'Hati — T 476 DMU: 7\n• Zimeisha: '],
  ['Nipe hesabu ya Esther Swai, magari yake yote mawili', 'Faida — Esther Swai: '],
  ['Watumie madereva wote walioko Rusumo ujumbe kwamba mpaka utafungwa mapema kesho', 'hakuna kilichotumwa'],
  // Two times are held against each other, and none of the days beside them.
  ['tofauti ya gharama za diesel kati ya jana na juzi', 'Gharama za Diesel:\n• juzi: '],
  [
    'how much has gone from QIM TRANSPORT collections to the truck owners',
    'Miamala iliyotoka, ya wamiliki wa lori — QIM',
  ],
  ['nipe kiasi ambacho bado hakijalipwa kwenye invoice HC-0368', 'Invoice — HC-0368: bado USD 3,400'],
  ['invoice za Twiga Tiles zilizolipwa na ambazo hazijalipwa, jumla ngapi', 'Invoice — Twiga Tiles: '],
  ['Kwa mteja Safina Cold Foods, magari yake yapo wapi kwa sasa?', 'Safari zilizo wazi — Safina Cold Foods: '],
  ['Kampuni iliyosajili lori T 381 DZB inaitwaje', 'Lori — T 381 DZB: kampuni HARBO LOGISTICS'],
  ['T 482 ETF imefungwa kwenye gari gani?', 'Lori — T 482 ETF: lori T 726 DLK'],
  ['Mteja anataka kulipa dola, nimpe akaunti namba ngapi?', 'HARBO LOGISTICS dollars: namba '],
  // Whoever only asks for others has no trips.
  ['Godfrey anauliza kama unaweza kumtajia magari yote ambayo safari zao zilianza jana', 'Safari zilizoanza — jana'],
  ['ripoti ya jana nimeiona, safi sana', 'Sawa. Ukihitaji kingine'],
  ['sajili mteja Karanga Oil wa Lilongwe', 'Kwenye mfumo yupo Karanga Oils'],
  ['what has Morogoro Diesel Clinic repaired for us lately', 'Gharama za matengenezo — Morogoro Diesel Clinic: 10 · '],
  ['which trucks left yesterday', 'Safari zilizoanza — jana'],
  ['nikumbushe ijumaa asubuhi', 'Siwezi kufuatilia na kukujulisha baadaye'],
  // "Safi" says how the file shall look, and is no Safina.
  ['nipe PDF safi ya invoice hazijalipwa, yenye jumla chini', 'Exported 164 invoice row(s) to PDF (unpaid).'],
  // Whoever asks for the list hears all of it.
  ['Mariam Shayo ana magari mangapi kwetu, nitajie plate zake', '\n• T 514 DFL · '],
  ['nipe list ya wateja wote wenye madeni na kiasi', '\n• Safina Cold Foods: '],
  ['who are the drivers on the road and their phone numbers', '\n• Jackson Shirima 0700368241 · T 103 DQC\n'],
  ['Kopa Ridge wana magari mangapi njiani, yataje', ' — Kopa Ridge Mining: 3 · lori 3\n'],
  // So many as were asked for, and the number of each.
  ['niambie wateja watatu wa kufuatilia kwanza kwa madeni yao', '\n… na 10 zaidi.'],
  ['top 3 fuel stations by litres this month', '\n… na 1 zaidi.'],
  ['magari ya HARBO CARRIERS mangapi na ya QIM mangapi', '\n• HARBO CARRIERS: 24 '],
  ['which routes did we run most in December?', '\n• Dar es Salaam → Lubumbashi: '],
  ['how many tarpaulins did we order since October', '\n• Idadi ya Tarpaulin 12 m: 10\n'],
  // The queue itself isn't written down.
  ['foleni ya tunduma ikoje leo', 'hizo ni gari zetu tu.'],
  // What is left to pay is a column among others.
  [
    'nitumie excel ya matumizi ya november na gari, supplier, kiasi na kilichobaki kulipwa',
    'kutoka Gharama — November 2026 — ime-export',
  ],
  // What lies between two sums of dollars is in dollars.
  ['tumelipwa dola ngapi mwezi uliopita na mwezi huu', '\nmwezi huu: USD '],
])('the answer to "%s" tells just that', async (words, told) => {
  expect((await startTalk('CEO', books).says(words)).message).toContain(told);
});

test.each([
  [
    'nafunga mwezi: jumla ya invoice za oktoba, tulichopokea kwa wateja oktoba, na kilichobaki kwenye hizo invoice za oktoba',
    ['Invoice — October', 'Malipo yaliyopokelewa — October', 'Invoice hazijalipwa — October'],
  ],
  [
    'Petty cash Tunduma: salio, na matumizi ya jana',
    ['Petty cash Tunduma: TZS', 'Miamala iliyotoka — Petty cash Tunduma · jana: '],
  ],
  [
    'nipe list ya walio na deni kubwa pamoja na namba zao za simu',
    ['kubwa zaidi:\n• Kopa Ridge Mining: ', ' · simu 0700', '\n• Mlima Steel & Pipes: '],
  ],
  [
    'how many trucks do we have in total, and how many under QIM TRANSPORT',
    ['Lori: 64 · ', '\nLori — QIM TRANSPORT: 25 · '],
  ],
  ['salio la operations, na la dollars', ['HARBO LOGISTICS operations: TZS', 'HARBO LOGISTICS dollars · USD: ']],
  [
    'Tanganyika Lake wanadaiwa kiasi gani jumla na ngapi kati ya hizo ni dola',
    ['Tanganyika Lake Traders: ', 'Tanganyika Lake Traders · USD: '],
  ],
  [
    'nipe magari ya Mariam Shayo yote, yapi yapo safarini na yapi yamekaa tu',
    ['Lori — Mariam Shayo: ', 'Lori safarini — Mariam Shayo: ', 'Lori bila safari — Mariam Shayo: '],
  ],
  [
    'gharama za T 221 DVF mwezi uliopita moja moja nione mafuta ni kiasi gani',
    ['Gharama — T 221 DVF · mwezi uliopita', 'Gharama za Diesel — T 221 DVF · mwezi uliopita'],
  ],
  [
    'T 221 DVF mwezi wa tisa imetumia ngapi? mwenye gari anasema hesabu zetu haziko sawa, nataka mafuta na posho kila moja peke yake',
    ['Gharama — T 221 DVF · September', 'Gharama za Diesel, za posho — T 221 DVF · September'],
  ],
  [
    'Nyota Fertilisers: what did we bill them last month and what is still open on it?',
    ['Invoice — Nyota Fertilisers · mwezi uliopita', 'Invoice hazijalipwa — Nyota Fertilisers · mwezi uliopita'],
  ],
  ['T 748 DUG iko wapi na mteja wa mzigo huo amelipa?', ['Lori T 748 DUG\n', 'Invoice za safari hii — T 748 DUG']],
  [
    'Wateja waliolipa jana ni nani na Petty cash Tunduma ina kiasi gani',
    ['Malipo yaliyopokelewa — jana: ', 'Salio la benki — Petty cash Tunduma: '],
  ],
  ['Nani anaendesha T 402 DAB? Gari gani ziko mpakani?', ['dereva Agnes Mfinanga', 'Safari zilizo wazi, mpakani: ']],
  [
    'invoices and payments of Twiga Tiles in November',
    ['Invoice — Twiga Tiles · November 2026: ', 'Malipo yaliyopokelewa — Twiga Tiles · November 2026: '],
  ],
  [
    'Kopa Ridge: how much did we invoice them in November, and how much do they owe us?',
    ['Invoice — Kopa Ridge Mining · November 2026: ', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ],
  [
    'Tumetumia kiasi gani, halafu diesel ilikuwa kiasi gani Novemba?',
    ['Gharama — November 2026: ', 'Gharama za Diesel — November 2026: '],
  ],
  [
    'Order za Gurudumu ambazo hazijalipwa kwa excel, halafu itume kwa grace@harbo.example',
    ['ime-export kama Excel', 'Barua pepe natuma kwenye mailbox ya kampuni tu'],
  ],
  [
    'Nataka wateja wanaodaiwa zaidi ya dola 30,000 wapate ujumbe wa kuwakumbusha',
    ['hakuna kilichotumwa', 'kila mteja zaidi ya USD 30,000'],
  ],
  ['T 381 DZB iko wapi, na magari mangapi yapo safarini', ['Lori T 381 DZB\n', 'Lori safarini: ']],
  [
    'Kopa Ridge invoice na malipo mwezi uliopita',
    ['Invoice — Kopa Ridge Mining · mwezi uliopita', 'Malipo yaliyopokelewa — Kopa Ridge Mining · mwezi uliopita'],
  ],
  [
    'nipe deni la Mlima Steel na invoice tatu kubwa',
    ['Invoice hazijalipwa — Mlima Steel & Pipes: ', '\n\nInvoice hazijalipwa — Mlima Steel & Pipes: 3 · '],
  ],
  ['ni mteja gani anatudai... samahani, tunayemdai pesa nyingi zaidi?', ['• Kopa Ridge Mining: TZS ']],
  [
    'T 249 DGQ ilifika Lubumbashi lini na kwa nini mpaka sasa haijapakuliwa, mteja Jengo amenipigia simu mara mbili leo',
    ['Safari zilizo wazi — T 249 DGQ: ', 'rekodi hazisemi.'],
  ],
  ['mishahara ya mwezi huu imelipwa yote? na advance je', ['Mishahara — ', 'Maombi ya malipo ya advance']],
  [
    'kabla sijaongeza hela Nuru Tunduma nataka kuona tumebakiza kiasi gani kwao na diesel ambayo bado hatujawalipa',
    ['Tunadaiwa na Nuru Petroleum Tunduma', 'Gharama za Diesel, ambazo hazijalipwa — Nuru Petroleum Tunduma'],
  ],
  ["Why hasn't Kopa Ridge paid?", ['Invoice hazijalipwa — Kopa Ridge Mining: ', 'rekodi hazisemi.']],
  [
    'Naomba vitu viwili: deni la Pwani Clearing, na T 742 DZG imefika wapi',
    ['Invoice hazijalipwa — Pwani Clearing & Forwarding: ', 'Lori T 742 DZG\n'],
  ],
  [
    'Kopa Ridge walilipa ngapi Novemba, na Twiga Tiles walilipa ngapi. Gurudumu wanatudai bei gani',
    [
      'Malipo yaliyopokelewa — Kopa Ridge Mining · November 2026: ',
      'Malipo yaliyopokelewa — Twiga Tiles · November 2026: ',
      'Tunadaiwa na Gurudumu Tyres',
    ],
  ],
  [
    '1. safari ngapi ziko wazi 2. invoice za Baobab Timber za Novemba',
    ['Safari zilizo wazi: ', 'Invoice — Baobab Timber · November 2026: '],
  ],
  [
    'I need two things: the last payment of Umoja Relief, and who drives T 744 DBK',
    ['Malipo yaliyopokelewa — Umoja Relief Logistics: ', 'Lori — T 744 DBK: dereva '],
  ],
  [
    'Gari ya Pendo Tarimo inaenda wapi, na madeni ya mteja wake ni mangapi?',
    ['lori T 928 DVC', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ],
  [
    'Compare last month with this month: how much did we invoice and how much did we spend on fuel?',
    ['Invoice:\n• mwezi uliopita: ', 'Gharama za Diesel:\n• mwezi uliopita: '],
  ],
  [
    'Mwanza mwezi huu tumeenda mara ngapi, na mapato yake je?',
    ['Safari — Mwanza · mwezi huu: ', 'Invoice — Mwanza · mwezi huu: '],
  ],
  [
    'What came into HARBO LOGISTICS dollars this month and what went out',
    [
      'Miamala iliyoingia — HARBO LOGISTICS dollars · ',
      'Miamala iliyotoka — HARBO LOGISTICS dollars · mwezi huu: 5 · ',
    ],
  ],
  [
    'Umoja Relief wanalipa vizuri? wamebakiza ngapi',
    ['Hulipa baada ya muda gani — Umoja Relief Logistics', 'Invoice hazijalipwa — Umoja Relief Logistics: '],
  ],
  ['salio la account ya dola ya Harbo', ['Salio la benki — HARBO LOGISTICS dollars · USD: ']],
  ['Kabla hatujafunga mwaka, karatasi zipi zinaisha ndani ya wiki moja?', ['Hati — ndani ya wiki 1: ']],
  [
    'Petty cash Tunduma ina ngapi na jana ilitoka ngapi?',
    ['Salio la benki — Petty cash Tunduma: ', 'Miamala iliyotoka — Petty cash Tunduma · jana: '],
  ],
  ['T 381 DZB iko wapi, na mteja tunamdai ngapi?', ['Lori T 381 DZB\n', 'Invoice hazijalipwa — Kopa Ridge Mining: ']],
  ['garage za Moro na Iringa tuna salio ngapi', ['Salio la Morogoro Diesel Clinic · Iringa Roadside Garage: ']],
  [
    'wakala yupi wa mpakani anatuchaji zaidi, Mpaka, Rusumo au Kasumbalesa?',
    ['• Mpaka Clearing Agents: ', '• Rusumo Border Services: ', '• Kasumbalesa Transit Desk: '],
  ],
  [
    'Agent wa Kabanga kapiga, kuna gari zetu zimekwama hapo, ni zipi na namba za madereva?',
    ['Safari zilizo wazi — Kabanga: '],
  ],
  [
    'T 726 DLK iko wapi na mwenye mzigo anadaiwa ngapi?',
    ['Lori T 726 DLK\n', 'Invoice hazijalipwa — Umoja Relief Logistics: '],
  ],
  [
    'Truck insurance za mwezi huu ni jumla ngapi na tumebakiza ngapi kulipa?',
    ['Monthly expenses za bima — mwezi huu: ', 'Monthly expenses za bima, ambazo hazijalipwa — mwezi huu: '],
  ],
  [
    'Morogoro Diesel Clinic wametuletea bill ya matengenezo, tuna kiasi gani kwao na ni magari gani walitengeneza mwezi huu?',
    ['Salio la Morogoro Diesel Clinic: ', 'Gharama za matengenezo — Morogoro Diesel Clinic · mwezi huu: '],
  ],
  // Who has more than one is counted by what he has, and not in his own list
  ['Wamiliki wenye gari zaidi ya moja ni akina nani', ['• Mariam Shayo: 13']],
  ['How many trucks are sitting idle right now?', ['Hazina safari wazi (24)']],
  ['Every Monday at 8 I want the list of unpaid invoices in my email', ['Ratiba zinaweza kuwekwa na Admin tu']],
  // Trips on one way are one sum
  ['Which routes bring in the most this month?', ['• Dar es Salaam → Lubumbashi: USD ']],
  ['revenue by route to Mwanza in December', ['Mwanza · December ']],
  ['mapato kwa njia mwezi huu', ['• Dar es Salaam → Lubumbashi: USD ']],
  // A claim is looked up, and nothing of it is booked
  [
    'Umoja wamelipa 1,350,000 leo kweli? Screenshot yao inasema jana',
    ['Malipo yaliyopokelewa — Umoja Relief Logistics · 1,350,000 · leo: '],
  ],
  // All that is asked for at once goes into one file
  [
    'Mkaguzi ameomba vitu vitatu: madeni ya wateja, tunachodaiwa na suppliers, na salio la benki. Naomba vyote kwa excel',
    [
      'mstari kutoka Invoice hazijalipwa, na ',
      'Tunadaiwa na suppliers, na ',
      'Salio la benki — ime-export kama Excel.',
    ],
  ],
  [
    'gharama za mwezi huu na safari zilizo wazi, zote mbili kwa pdf',
    ['Gharama — mwezi huu, na ', 'Safari zilizo wazi — ime-export kama PDF.'],
  ],
  [
    'unpaid invoices, open trips and expired papers',
    ['Invoice hazijalipwa: ', 'Safari zilizo wazi: ', 'Hati zilizoisha'],
  ],
  // A day holds for all that happened on it, also where only the tale names it.
  ['safari zilizoisha na pesa iliyoingia jana', ['Safari zilizofungwa — jana: ', 'Malipo yaliyopokelewa — jana: ']],
  ['jana sikuwepo, nipe safari zilizoisha siku nzima', ['Safari zilizofungwa — jana: ']],
  // What has to be paid is owed by us, and all of it may be taken off what there is
  ['nitajie vitu vitatu vinavyohitaji pesa haraka', ['Tunadaiwa na suppliers: ']],
  [
    'tukilipa madeni yote ya mafuta tutabaki na nini kwenye akaunti zetu za shilingi',
    ['itabaki TZS ', 'madeni yote ya mafuta: TZS '],
  ],
  ['tukiwalipa suppliers wote itabaki kiasi gani kwenye akaunti', ['yote tunayodaiwa na suppliers: TZS ']],
])('"%s" is answered in all its parts', async (words, parts) => {
  const { message } = await startTalk('Accountant', books).says(words);
  expect(parts.filter((part) => !message.includes(part))).toEqual([]);
});
