import { startTalk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
});

/** What people answer to a summary: TZS 500,000 from SELCOM to PUMA, today. */
const BOOKS = [
  ...['ndiyo', 'Ndiyo!', 'yes', 'okay', 'ok', 'sawa sawa', 'thibitisha', 'confirm', 'confirmed', 'proceed', 'endelea'],
  ...['do it', 'fanya', 'ndio asante', 'ndio tafadhali', 'yes please', 'ndio, fanya hivyo', 'sawa, tuma', 'ndio.'],
  ...['Ndiyo, nashukuru', "that's correct", 'ndio kama ilivyo'],
  // What is shown, said once more
  ...['ndio, laki tano kwa PUMA', 'haya nimerudi. ndio, hamisha hiyo ya PUMA', 'sawa, iingize kama nilivyosema'],
  ...[
    'ndo hvyo, ndio',
    'bas ndio weka hyo',
    'sawa kabisa',
    'haina shida',
    'ndio lipa hiyo',
    'ndioo',
    'ndyo',
    'haya kakubali, ndio',
    'im back, yes',
    'nimerudi ndio endelea',
    'yes, please do',
    'yes, now it is complete',
    // Whoever is back says nothing of the money
    'haya tayari, ndio',
    'back. yes',
    'ready. yes save it',
    'sasa iko kamili, endelea',
  ],
];
const CANCELS = [
  ...['no', 'cancel', 'sitisha', 'acha', 'STOP', 'hapana asante', 'no thanks', 'usifanye hivyo', 'cancel it please'],
  ...[
    'ghairi hii',
    'basi acha, nitatumia benki kesho',
    'leave it, HR will do it',
    "ok don't",
    'sawa futa',
    'hiyo transfer ifutwe',
    'hapana, PUMA bado wana 40m. acha',
    'kumbe ipo tayari, acha',
    // With the reason beside it
    'he said no, drop it',
    'futa hiyo, wametumia hela yao wenyewe',
    'mmh hapana, tuache mpaka ijumaa',
    'kumbe walishalipwa jana, basi',
    'mh hapana, ntaifanya kesho',
    'hapana, bosi atalipa mwenyewe',
    'no, not today',
    'hapana, Selcom wamesema watalipa kesho',
    'hapana, hiyo itawekwa na mwenzangu',
    'no leave it, they were paid by mobile',
    'no need, they were paid by mobile',
    'hapana acha kwanza, wamesema tayari wana pesa yetu',
    'no leave it for now, they still have our money',
    'thanks but cancel, walishalipwa',
    'basi situmi',
  ],
];
const WAITS = [
  ...['usihamishe mpaka nipate risiti yao', 'sawa ila kiasi sina uhakika, usiingize bado', 'boss amekataa'],
  // Another money, another kind, somebody else
  ...['ndio, dola', 'ndio rekodi kama withdraw', 'ndio pia', 'ndio nmb', 'ndio ops'],
  ...['ndio PUMA, madereva wamekwama', 'sijui kama boss anajua. ngoja nimuulize kwanza'],
  ...['bosi hajakubali', 'the other way round? no, it is right'],
  ...['hold this one back. I want to speak to him first', 'sawa, nitawapigia kwanza, usiweke bado'],
  ...['subiri', 'ngoja kidogo', 'bado kidogo', 'wait', 'hold on please', 'baadaye', 'ok, one moment', 'ok not now'],
  ...['okay wait a minute', 'sawa ngoja', 'sawa lakini sio sasa', 'sawa, baadaye', 'ndio lakini subiri'],
  ...['ndio lakini sina uhakika', 'sawa nipe dakika mbili'],
  ...['ndio, nikimaliza kuongea na bosi', 'yes, but not today', 'yes, in an hour', 'ok, nani ameomba?'],
  ...[
    'hebu ngoja',
    'nitaconfirm baadae',
    'tutalipa wiki ijayo, sio leo',
    'sio leo, tutalipa Ijumaa',
    'mmh hapana, Saidi alete risiti kwanza',
    "let's do it next week",
  ],
  ...['au subiri, nahakikisha jina kwanza', 'acha kwanza, naangalia kitu', 'sioni hela bank bado, acha kwanza'],
  ...['phone, one sec', 'boss kasema tusubiri mpaka kesho', 'asante, nitaifanya baadaye', 'hiyo baadaye'],
  // A yes behind what may change something
  ...['sijui. ndio', 'harusi. ndio', 'haiko sawa', 'na hiyo pia, ndio'],
  ...['ngoja nicheki salio', 'ngoja niulize bosi', 'sijui', 'labda', 'badilisha'],
  ...['sawa kesho', 'ndio malizia', 'yes puma ina salio gani'],
  ...['ile elfu 7 ya wakala iache', 'ndio mafuta ya T 103 DQC', 'ndio usitume yote', 'ndio tatu'],
];
/** Something is to be put right, and nobody knows what: no yes books what was there before. */
const CORRECTS = [
  'nimekosea',
  'kuna kosa',
  'sio sawa',
  'sio PUMA',
  'hapana, ile nyingine',
  // Neither a note, nor passed over
  'hapana, hiyo pesa ni ya mteja mwingine',
  // One of two ways has to be chosen
  ...['kibaha', 'toa elfu hamsini', 'ndio ya PUMA na Kibaha'],
  'haikutoka SELCOM',
  'no, that is for the other branch',
  'hapana bwana, si hiyo',
  'sio mimi',
  'siyo PUMA bwana. na iwe 250k',
];
const CHANGES: Readonly<Record<string, readonly string[]>> = {
  'amount 650000': ['650000'],
  'amount 800000': ['laki nane', 'ndio laki nane', 'sio laki tano ni laki nane', 'nimekosea, ni laki nane'],
  'amount 600000': ['ongeza laki moja', 'ongezea hapo laki moja', 'add another 100k to that'],
  'amount 450000': ['punguza elfu hamsini', 'kiasi 450000', 'ndio, lakini 450000', '450', 'bosi amesema 450'],
  'amount 750000': ['iwe 750,000', 'yes but 750k'],
  'amount 300000': ['sawa ila laki tatu', 'yes but 200k less'],
  'amount 250000': ['ndio nusu yake', 'nusu tu', 'half of that is enough'],
  'amount 350000': ['ok 350k', 'hapana, 350000', 'no, 350k'],
  'amount 1000000': ['make it 1m', 'ndio mara mbili'],
  'date 2026-10-19': ['jana', 'ndio ya jana'],
  'date 2026-10-18': ['tarehe 18'],
  'date 2026-10-17': ['tarehe 17/10'],
  'date 2026-10-16': ['sawa lakini tarehe 16'],
  'to Kibaha Tyre Centre': [
    ...[
      'kwenda Kibaha Tyre Centre',
      'sio PUMA, ni Kibaha',
      'hapana, kwa Kibaha',
      'ndio kwa Kibaha',
      'ok but to Kibaha',
    ],
    'Kibaha badala ya PUMA',
  ],
  'from Fundi Truck Spares': ['kutoka Fundi Truck Spares', 'sio SELCOM ni Fundi Truck Spares'],
  ...{
    // Clauses that only tell why
    'from Fundi Truck Spares ': ['tumia Fundi', 'SELCOM haitoshi wiki hii, chukua Fundi Truck Spares'],
    'to Kibaha Tyre Centre ': ['PUMA wamelipwa tayari. Peleka kwa Kibaha', 'nimekosea, anayepokea ni Kibaha'],
    'amount 380000': ['dah kumbe wapo wachache, iwe 380 elfu', 'bei imepanda, 380k'],
    'amount 260000': ['karibu nusu tu, 260000'],
  },
  'description mafuta ya wiki': ['maelezo mafuta ya wiki', 'maelezo mafuta ya wiki, asante sana'],
};
const ORDERED = { from: 'SELCOM', to: 'PUMA', amount: '500000', date: '2026-10-20', description: 'Via Assistant' };

const REPLIES: readonly (readonly [does: string, replies: readonly string[]])[] = [
  ['books', BOOKS],
  ['cancels', CANCELS],
  ['waits', WAITS],
  ['corrects', CORRECTS],
  ...Object.entries(CHANGES),
];

test.each(REPLIES)(
  '%s: a yes books what the reply above it has summed up, and any other reply nothing',
  async (does, replies) => {
    const talk = startTalk('Accountant');
    const { balanceTransfers, suppliers } = talk.side.records;
    const [puma, selcom] = suppliers;
    if (!puma || !selcom) throw new Error('There are suppliers.');
    for (const each of suppliers) each.available_amount = 90_000_000;
    Object.assign(puma, { supplier_name: 'PUMA' });
    Object.assign(selcom, { supplier_name: 'SELCOM' });
    const before = balanceTransfers.length;
    const booked = () =>
      balanceTransfers.slice(0, balanceTransfers.length - before).map((row) => ({
        from: row.from_supplier_name,
        to: row.to_supplier_name,
        amount: String(row.amount),
        date: row.date,
        description: row.description,
      }));

    const happened: (readonly [string, string, unknown])[] = [];
    const expected: typeof happened = [];
    for (const reply of replies) {
      await talk.says('hamisha 500000 kutoka SELCOM kwenda PUMA');
      await talk.says(reply);
      const atOnce = booked().length;
      // What waits is summed up again first.
      for (let yes = 0; yes < 2 && booked().length === 0; yes += 1) await talk.says('ndio');
      happened.push([reply, `${atOnce} at once`, booked()]);
      const [field = '', ...value] = does.trim().split(' ');
      const change = field in ORDERED ? { [field]: value.join(' ') } : {};
      if (does === 'corrects') await talk.says('ghairi');
      const rows = does === 'cancels' || does === 'corrects' ? [] : [{ ...ORDERED, ...change }];
      expected.push([reply, `${does === 'books' ? 1 : 0} at once`, rows]);
      balanceTransfers.splice(0, balanceTransfers.length - before);
    }
    expect(happened).toEqual(expected);
  },
);

/** An order, its replies, and what the last summary says. */
const TALKS: readonly (readonly [talk: string, summary: string])[] = [
  ['toa laki 4 petty cash dar / sio 4 ni 3', 'Kiasi: TZS 300,000'],
  ['toa laki tatu petty cash dar / sio tatu ni nne', 'Kiasi: TZS 400,000'],
  // Another company's account is one in the same money; one in other money is booked only by whoever says that it is right
  ['Jengo HC-0233 imelipwa yote, dola QIM / sio QIM ni ya HARBO', 'HARBO LOGISTICS dollars | Thibitisha?'],
  ['toa $600 QIM dollars, visa / hapana, HARBO', 'HARBO LOGISTICS dollars | USD 600 | Thibitisha?'],
  ['Jengo HC-0233 imelipwa yote, harbo operations / ndio', 'ni akaunti ya TZS. Taja kilicho sahihi'],
  ['Jengo HC-0233 imelipwa yote, harbo operations / ndio, kama ilivyo / ndio', 'Malipo yamerekodiwa'],
  ['HC-0232 na HC-0233 zimelipwa zote, harbo operations / ndio', 'malipo ya invoice HC-0233 ni ya USD'],
  ['Twiga HC-0283 yote QIM dollars / ndio', 'ni akaunti ya USD. Taja kilicho sahihi'],
  ['Umoja QT-0369 $3,900 QIM dollars / their bank deducted 25. Record 3,875, leave 25 open', 'USD 3,875 | Thibitisha?'],
  // What was taken is told beside what wasn't
  [
    'GPS tracker monthly 693 DPT na 281 DWZ, 35,000 kila moja, fundi truck spares / ongeza 315 DXS hapo, 35 pia',
    'Magari: T 693 DPT, T 281 DWZ, T 315 DXS | Sijachukua: "35"',
  ],
  // An order whose kind is asked for waits behind questions
  ['900k, permits Kasumbalesa / salio la Mizani ni ngapi? / Cash withdraw / operations', 'Kiasi: TZS 900,000'],
  ['toa 90,000 petty cash Dar, Peter Chacha, usafi wa ofisi', 'Maelezo: Peter Chacha, usafi wa ofisi'],
  ['Omary Pallangyo binafsi 1.8m dawa / tumelipa nusu tu, weka hiyo nusu', 'Kiasi: TZS 900,000'],
  [
    'weka 2.2m Ulinzi kutoka operations / haikupita benki hiyo, ongeza bila benki',
    'Thibitisha kuongeza salio | Ulinzi Escort Services | TZS 2,200,000',
  ],
  ['mlima wamelipa HC-0232 na HC-0193 zote, operations / jumla ni ngapi?', 'Jumla: TZS 7,800,000 | Thibitisha?'],
  [
    'karanga HL-0259 4,600 usd harbo dollars / how much was that invoice, 4,600 or 4,900?',
    'HL-0259 | Jumla: USD 4,600 | bado inasubiri',
  ],
  [
    'Kibaha top up 3m from operations / what is their balance now? / ok. Yes, record the top up',
    'Thibitisha supplier topup',
  ],
  [
    'toa 35,000 petty cash dar / hapana 53,000, nimegeuza namba, za courier DHL',
    'Kiasi: TZS 53,000 | Maelezo: courier DHL',
  ],
  ['Omary Pallangyo binafsi dawa 265k / jina andika Hospital tu', 'Maelezo: Hospital'],
  ['toa 75k petty cash dar ya chai / purpose iandikwe office refreshments tu', 'Maelezo: office refreshments'],
  ['toa 300k petty cash dar / punguza 50 iwe 250', 'Kiasi: TZS 250,000'],
  ['Frank Shirima binafsi 1.5m saruji / sio Frank ni Pendo', 'Truck owner: Pendo Shirima'],
  ['toa 2m operations ya kodi ya ofisi / isomeke rent ya Q4', 'Maelezo: rent ya Q4'],
  ['toa 2m operations ya kodi ya ofisi / hiyo ni ya miezi miwili', 'Maelezo: kodi ya ofisi, miezi miwili'],
  ['toa 2m operations ya kodi ya ofisi / weka tarehe ya kwanza', 'Tarehe: 2026-10-01 | Maelezo: kodi ya ofisi'],
  ['toa 200k petty cash dar ya chai / ni salary ya mlinzi', 'Petty cash Dar | Maelezo: salary ya mlinzi'],
  ['Pendo Tarimo binafsi 300k hospital / hospital ya mama yake', 'Maelezo: hospital ya mama yake'],
  ['ongeza salio la Gurudumu 700k bila benki / ni refund ya tairi', 'Gurudumu Tyres | Maelezo: refund ya tairi'],
  // Whoever was wrong changes something, or is asked; below an invoice in dollars he speaks of dollars
  ['Baobab dola 1700 HL-0380 harbo dollars / nimekosea wamelipa mia saba tu', 'USD 700'],
  ['HL-0382 mlima 3.9m operations / nimekosea', 'lakini sijui iwe nini badala yake'],
  ['bima ya mwezi T 113 DPH 450000 Bima Salama / ilishalipwa na boss', 'Sikuona cha kubadilisha'],
  ['Omary Bakari binafsi 600k bati / Omary Pallangyo ndiye', 'Truck owner: Omary Pallangyo | Maelezo: bati'],
  // What joins takes nobody's place, and what isn't known is told
  ['lipa weighbridge ya T 476 DMU / na T 229 DFC pia', 'T 476 DMU | T 229 DFC | Jumla: TZS 195,000'],
  ['lipa weighbridge ya T 476 DMU / T 229 DFC inadaiwa ngapi? / lipa na hiyo pia', 'T 476 DMU | T 229 DFC'],
  ['lipa weighbridge ya T 476 DMU 50,000 / na T 229 DFC pia / T 229 DFC itoe', 'Jumla: TZS 50,000'],
  ['lipa weighbridge ya T 476 DMU / lipa na hiyo pia', 'Sikuona cha kubadilisha'],
  [
    'lipa bima ya T 810 DVD / not 810, T 221 DVF',
    'T 221 DVF · Truck insurance, mwezi 10 — TZS 450,000 | Jumla: TZS 450,000',
  ],
  ['lipa bima ya T 810 DVD / replace 810 with 221', 'T 221 DVF | Jumla: TZS 450,000'],
  ['lipa bima ya T 810 DVD na T 221 DVF / only 221', 'T 221 DVF | Jumla: TZS 450,000'],
  ['lipa bima ya T 810 DVD na T 221 DVF / 810 itoe, 221 ibaki', 'T 221 DVF | Jumla: TZS 450,000'],
  [
    'mlima steel wamemaliza HC-0193, HC-0232 na HL-0382, operations / 0382 itoe, bado hawajailipa',
    'HL-0382: haitalipwa sasa.',
  ],
  ['topup Gurudumu 3m operations / Kibaha pia', 'Kwenda supplier: Gurudumu Tyres | Baada ya hii: "Kibaha vile vile"'],
  ['Agnes Maro binafsi 400000 ada / mpe na Esther Swai hivyo hivyo', 'Truck owner: Agnes Maro | Baada ya hii'],
  ['toa 60k petty cash dar ya maji / petty cash tunduma pia', 'Sikuona cha kubadilisha'],
  ['Umoja paid HC-0375 6800 usd HARBO dollars / HC-0365 too / yes', 'Malipo yamerekodiwa | HC-0365 · Umoja | USD 500'],
  // Of several that are paid, an amount is that of the truck beside it
  ['lipa service za T 402 DAB na T 506 DAK / punguza ya T 402 DAB iwe 100k', 'TZS 100,000 | Jumla: TZS 325,000'],
  ['lipa service za T 402 DAB na T 506 DAK / kiasi 300000', 'kiasi hicho ni cha ipi?'],
  ['lipa service za T 402 DAB na T 506 DAK / T 402 DAB tayari imelipwa', 'Jumla: TZS 225,000'],
  ['topup Gurudumu 3m operations / ongeza 500', 'Kiasi: TZS 3,500,000'],
  ['topup Gurudumu 10m operations / basi weka 6 tu hapo Gurudumu', 'Kiasi: TZS 6,000,000'],
  ['topup Gurudumu 3m operations / nimetuma 2.5 tu, nyingine kesho', 'Kiasi: TZS 2,500,000'],
  ['toa 600k operations posho / sababu sio posho, ni nauli', 'Maelezo: nauli'],
  ['toa 600k operations / ndio, na andika ya escort ya Tunduma', 'Maelezo: escort ya Tunduma'],
  // A question is about what it names, else about the summary
  ['hamisha 5m rusumo kwenda kasumbalesa / rusumo itabaki na ngapi?', 'baada ya transfer: TZS 35,800,000'],
  ['HC-0209 safina 3.9m harbo operations / hiyo invoice ni ya lini?', 'HC-0209 · Safina Cold Foods · 2026-09-08'],
  ['hamisha 2m Bima Salama kwenda Mizani / Mizani wana ngapi?', 'Salio la Mizani'],
  ['bima ya mwezi T 176 DWE 475000 Bima Salama / ya mwezi wa nane ilikuwa ngapi?', 'T 176 DWE · August 2026'],
  [
    'weighbridge 113 DPH 70k mizani / mwezi wa tisa ilikuwa ngapi? / basi iwe hiyo hiyo ya mwezi wa tisa',
    'Kiasi: TZS 100,000 | Mwezi: 10',
  ],
  ['weighbridge 113 DPH 70k mizani / weka kama ya mwezi wa pili', 'Sijui kiasi cha mwezi 2'],
  ['Lipa bima 790 DAW yote / na ile ya 221 DVF imeshalipwa?', 'T 221 DVF: bado TZS 450,000'],
  ['Lipa bima 790 DAW yote / na ile ya 221 DVF imeshalipwa? / basi lipa zote mbili', 'Taja magari ya nyingine'],
  ['topup Gurudumu 3m operations / kuna order gani hatujalipa kwao?', 'Tunadaiwa na Gurudumu Tyres'],
  ['Agnes Maro binafsi 400000 ada / tumeshampa ngapi mwezi huu?', 'Personal expenses — Agnes Maro'],
  ['toa 200000 operations ya mpasho wa madereva / mpasho? namaanisha posho', 'Maelezo: posho wa madereva'],
  ["toa 200000 operations ya msiba wa familia / andika 'rambirambi Urio' tu", 'Maelezo: rambirambi Urio'],
  ['toa 250000 operations / karatasi na wino wa printer', 'Maelezo: karatasi na wino wa printer'],
  ['toa 250000 operations / alinunua godoro', 'Maelezo: alinunua godoro'],
  [
    'Gurudumu ongeza salio 2m / kutoka Fundi',
    'Kutoka: Fundi Truck Spares | Kwenda: Gurudumu Tyres | Kiasi: TZS 2,000,000',
  ],
  ['Mto Copper HC-0360 wamelipa 1500 kilimo collections / ah ni dola, weka kilimo dollars', 'QIM TRANSPORT dollars'],
  ['Baobab HC-0379 wamelipa USD 4,600 QIM dollars / samahani, ilikuwa HL-0380, USD 1,700', 'HL-0380 | USD 1,700'],
  ['topup Kibaha 1m kutoka operations / ah ni Gurudumu waliotupa tairi, sio Kibaha', 'Kwenda supplier: Gurudumu Tyres'],
  ['toa 2m operations posho / 1.5 tu, na tarehe ya jana', 'Kiasi: TZS 1,500,000 | Tarehe: 2026-10-19 | Maelezo: posho'],
  ['toa 60000 petty cash dar / it is T 919 DBP, put that in the note too', 'Maelezo: T 919 DBP'],
  ['bima ya mwezi T 636 DEX 470000 / Bima Salama', 'Jina: Truck insurance | Supplier: Bima Salama Insurance'],
  ['topup Mkuki Chalinze 10m operations / make it 8', 'Kiasi: TZS 8,000,000'],
  ['toa 85000 petty cash dar usafi / hapana hapana ni themanini tu', 'Kiasi: TZS 80,000'],
  [
    'hamisha 5m Ulinzi kwenda Mkuki Chalinze / ok then send it to Makambako instead',
    'Kwenda: Mkuki Energies Makambako',
  ],
  [
    'ongeza QIM 2m / yule supplier QIM, toka akaunti ya operations',
    'supplier topup | operations | Kwenda supplier: QIM',
  ],
  ['ongeza salio la Nuru / ya Tunduma / milioni 6 / toa kwenye Fuel float', 'Kwenda supplier: Nuru Petroleum Tunduma'],
  ['Ulinzi wampe Bima Salama 3m / nimekosea, anayepewa ni Mizani', 'Kutoka: Ulinzi | Kwenda: Mizani'],
  [
    'Ulinzi wampe Bima Salama 3m / siyo Ulinzi, wanaotoa ni Mizani. na iwe 2.5m',
    'Kutoka: Mizani | Kiasi: TZS 2,500,000',
  ],
  [
    'ongeza salio la Mizani 1m kutoka operations / tuma 1.2m kutoka collections',
    'collections | Mizani | TZS 1,200,000',
  ],
  [
    'toa 750000 fuel float / ni laki saba na nusu, tar 17. ile elfu 7 ya wakala iache',
    'Kiasi: TZS 750,000 | Tarehe: 2026-10-17',
  ],
  ['toa 90000 petty cash dar ya chai / iweke mara moja, usigawe', 'Andika ndio kuona muhtasari'],
  ['toa 90000 petty cash dar / kiasi ni 95 sio 90', 'Kiasi: TZS 95,000'],
  ['toa 400000 petty cash dar / make that 350 and date it yesterday', 'Kiasi: TZS 350,000 | Tarehe: 2026-10-19'],
  // What isn't meant, and what is
  [
    'mlima steel 3.9m HC-0232 harbo operations leo / invoice sio hiyo, remittance inasema HC-0193',
    'Invoice: HC-0193 | TZS 3,900,000',
  ],
  [
    'Frank Mtui mapato binafsi kodi ya duka 720,000 tarehe 13 / Aa ni 15, nimeona sms yake. tarehe kumi na tano',
    'Kiasi: TZS 720,000 | Tarehe: 2026-10-15',
  ],
  [
    'toa 180000 petty cash dar ya teksi / hapana ngoja, 150 ilikuwa sahihi, risiti ninayo. ila tarehe ni ya jana',
    'Kiasi: TZS 150,000 | Tarehe: 2026-10-19',
  ],
  [
    'kibaha tyre 1.7m top up harbo operations / yote imekosewa. Sahihi: Gurudumu Tyres, 1,900,000, kutoka QIM collections',
    'QIM TRANSPORT collections | Gurudumu Tyres | TZS 1,900,000',
  ],
  [
    'Omary Bakari 1,680,000 saruji matumizi binafsi / isitoke kwenye hela za QIM, tulilipa benki HARBO operations',
    'HARBO LOGISTICS operations | Omary Bakari | TZS 1,680,000',
  ],
  [
    '952 DZX weighbridge ilipwe toka kwenye balance ya Mizani, ya mwezi huu / sio ya mwezi huu, ile ya mwezi wa tisa',
    'T 952 DZX | Mwezi: 9',
  ],
  [
    'toa 95,000 petty cash dar stationery / iandikwe toner ya printer, auditor anataka maelezo kamili',
    'Maelezo: toner ya printer',
  ],
  ['hamisha 2m mizani kwenda ulinzi / nimegeuza!! inatoka ulinzi inaenda mizani', 'Kutoka: Ulinzi | Kwenda: Mizani'],
  // Whoever only thanks, or tells of his day, keeps his summary
  ['toa 95,000 petty cash dar ya wino / asante, leo nina kazi nyingi / ndio', 'Cash withdraw imehifadhiwa'],
  ['Karanga Oils HL-0348 wamelipa nusu, dola 2450, HARBO dollars / ndio, yote', 'USD 4,900'],
  ['Kopa wamelipa QT-0378 1,000,000 collections / ndio, wamelipa zote', 'Kiasi: TZS 1,350,000'],
  ['Kopa wamelipa QT-0378 1,000,000 collections / cheki ya Kopa, invoice QT-0378', 'TZS 1,000,000 | Thibitisha?'],
  [
    'topup Kibaha 2m kutoka operations / duh, si milioni mbili, ni mbili na laki tano',
    'Kibaha Tyre Centre | Kiasi: TZS 2,500,000',
  ],
  ['topup Kibaha 2m kutoka operations / kumbe Baraka alishalipa laki tano, weka iliyobaki', 'Kiasi: TZS 1,500,000'],
  [
    'Gurudumu ongeza 800,000 kwenye balance yao, HARBO operations / hapana benki haihusiki hapa. ni funds bila benki',
    'Thibitisha kuongeza salio | Gurudumu Tyres | TZS 800,000',
  ],
  [
    'Agnes Maro matumizi binafsi 400000 ada ya shule / hii ilikuwa jumatatu, na ni ya chuo sio shule',
    'Tarehe: 2026-10-19 | Maelezo: ada ya chuo',
  ],
  // Who is left out, and who is only named
  ['bima ya mwezi T 744 DBK na T 748 DUG 900000 jumla / T 744 DBK iache, imeshalipiwa', 'T 744 DBK imeondolewa'],
  ['bima ya mwezi T 744 DBK na T 748 DUG 900000 jumla / T 744 DBK itoke', 'T 744 DBK imeondolewa'],
  [
    'gps ya mwezi magari ya HARBO LOGISTICS 750000 jumla / T 810 DVD na T 402 DAB',
    'ziondolewe, au gharama ni ya hizo tu?',
  ],
  [
    'bima ya mwezi T 744 DBK, T 748 DUG na T 810 DVD 900000 jumla / toa na T 744 DBK pia, haina dereva',
    '(2 trucks — split)',
  ],
  [
    'gps ya mwezi Ulinzi 45,000 kila gari T 402 DAB, T 381 DZB, T 379 DMG / aah 381 halina kifaa mwezi huu, limepaki tu. litoe',
    'T 381 DZB imeondolewa | (2 trucks — split) | jumla TZS 90,000',
  ],
  ['gps ya mwezi Ulinzi 45,000 kila gari T 402 DAB, T 381 DZB. T 379 DMG isubiri', '(2 trucks — split) | T 381 DZB'],
  [
    'magari gani bado tunadaiwa service contract na Morogoro Diesel Clinic? / lipa ya 793 na ya 506, kamili, leo. 402 isubiri',
    'T 506 DAK · Service contract | T 793 DJN · Service contract | Jumla: TZS 475,000',
  ],
  [
    'Kuna bili ya GPS ya Ulinzi 420,000 ya mwezi huu / ni ya magari ya Mariam Shayo, yako manne: 402 DAB, 381 DZB, 379 DMG, 671 DXT. gawa sawa',
    '(4 trucks — split) | Supplier: Ulinzi | T 671 DXT — TZS 105,000',
  ],
  [
    'parking ya mwezi Rusumo 30,000 kila gari T 315 DXS, T 221 DVF, T 575 DRU / 315 tu, mengine yasubiri',
    'Truck: T 315 DXS | Kiasi: TZS 30,000',
  ],
  ['monthly expense latra ya T 919 DBP 230000 / toka salio la QIM', 'Yanakatwa kwenye salio la: QIM'],
  [
    'monthly expense latra ya T 919 DBP 230000 / kutoka operations',
    'Benk: Benki ya Pwani · HARBO LOGISTICS operations',
  ],
  [
    'personal expense Charles Ndunguru 550000 / kodi ya nyumba 550,000, operations',
    'HARBO LOGISTICS operations | Truck owner: Charles Ndunguru | Maelezo: kodi ya nyumba',
  ],
  // Of several debts, invoices or orders
  ['lipa weighbridge ya 952 september na october / ya september tu', 'malipo ya monthly expenses 1 | mwezi 9'],
  ['lipa weighbridge ya 952 september na october / october isubiri', 'malipo ya monthly expenses 1 | mwezi 9'],
  ['pay september weighbridge for T 952 DZX, october one stays', 'Mwezi: 9 | Malipo: TZS 95,000'],
  [
    "credit note 275,000 fundi spares add to balance, no bank / its kibaha tyre's, not fundi",
    'Supplier: Kibaha Tyre Centre | Maelezo: credit note',
  ],
  [
    'credit note 275,000 fundi spares add to balance, no bank / zanzibar stores, not fundi / yes',
    'sijui iwe nini badala yake',
  ],
  [
    'pay outstanding insurance T 636 DEX and T 221 DVF / leave 221 for next week',
    'malipo ya monthly expenses 1 | T 636 DEX',
  ],
  [
    '952 DZX inadaiwa weighbridge miezi miwili, september na october. lipa zote mbili leo',
    'mwezi 10 — TZS 95,000 | mwezi 9 — TZS 95,000 | Jumla: TZS 190,000',
  ],
  [
    'Pwani Clearing jana walituma 6.6m kwa mkupuo, HARBO operations. Humo 3.9 ni ya HL-0376 na 2.7 ni ya HC-0282 / ndio',
    'HL-0376 · Pwani | HC-0282 · Pwani | TZS 2,700,000 | Tarehe: 2026-10-19',
  ],
  [
    'Jengo Cement sent two transfers on Friday, both to HARBO dollars: USD 4,600 for HC-0233 and USD 3,900 for HC-0246 / yes, record both payments',
    'HC-0233 · Jengo | HC-0246 · Jengo | HARBO LOGISTICS dollars',
  ],
  ['Top ups za leo zote operations: Fundi Truck Spares 3m, Gurudumu 2m / ndio', 'Fundi Truck Spares | Gurudumu Tyres'],
  [
    'Baobab wamelipa mbili leo: HL-0380 dola 1,700 na HL-0362 dola 3,700. HARBO dollars zote / ya pili bank hawajaiachia bado. weka ya kwanza peke yake',
    'HL-0362: haitalipwa sasa | Invoice: HL-0380 · Baobab',
  ],
  ['HL-0370 na HL-0321 zote, harbo operations / ya mwisho iache', 'HL-0321: haitalipwa sasa | Invoice: HL-0370'],
  ['HL-0370 na HL-0321 zote, harbo operations / ya pili tu', 'HL-0370: haitalipwa sasa | Invoice: HL-0321'],
  ['lipa weighbridge ya T 476 DMU na T 617 DAR / ya mwisho iache', 'Jumla: TZS 95,000'],
  ['HL-0370, HL-0321 na HC-0346 zote, harbo operations / mbili za kwanza tu', 'HC-0346: haitalipwa | TZS 5,400,000'],
  // A cost that is paid behind another order is none of its notes.
  [
    'Safina wamemalizia HC-0319 ops, lipa pia weighbridge ya 617 DAR, halafu toa 60k petty Dar vocha',
    'Hatua 1/3 | HC-0319 · Safina | Baada ya hii: "lipa weighbridge ya 617 DAR", "toa 60k petty Dar vocha"',
  ],
  [
    'Safina wamemalizia HC-0319 ops, weka pia gps ya 575 DRU 45k Ulinzi',
    'Kiasi: TZS 1,950,000 | Baada ya hii: "weka pia gps ya T 575 DRU 45k Ulinzi"',
  ],
  ['Safina wamelipa HC-0319, wametuma pia 1m operations', 'HC-0319 · Safina | Kiasi: TZS 1,000,000'],
  ['topup Kibaha 1m operations / hapana achana na hii ya pili, ile moja inatosha', 'imeghairiwa'],
  // Each truck with its own share
  [
    'bima ya magari mawili ya Bima Salama, T 403 DGH na T 575 DRU. jumla 900,000 nusu kwa nusu / haziko sawa: 403 ni 480,000, 575 ni 420,000',
    'T 403 DGH — TZS 480,000 | T 575 DRU — TZS 420,000',
  ],
  [
    'gps ya mwezi Ulinzi 45,000 kila gari T 402 DAB, T 381 DZB / 381 ni 50,000',
    'T 402 DAB — TZS 45,000 | T 381 DZB — TZS 50,000 | Kiasi: TZS 95,000',
  ],
  // A truck joins those before it, and a new total is that of all
  [
    'bima ya mwezi T 113 DPH 470,000 bima salama / na T 133 DPA ingia humo, jumla 940,000 / na T 514 DFL pia, jumla sasa 1,410,000',
    '(3 trucks — split) | T 113 DPH — TZS 470,000 | T 514 DFL — TZS 470,000',
  ],
  [
    'gps ya mwezi T 113 DPH 45,000 ulinzi / add T 133 DPA as well, 80,000 for both',
    'T 113 DPH — TZS 40,000 | T 133 DPA — TZS 40,000',
  ],
  ['gps ya mwezi T 113 DPH 45,000 ulinzi / na T 133 DPA 50,000', 'kiasi hicho ni cha lori hilo tu?'],
  ['gps ya mwezi T 113 DPH 45,000 ulinzi / yes. and the same for T 133 DPA', '(2 trucks — split) | jumla TZS 90,000'],
  // One takes the place of another, and the others stay
  ['GPS 240,000 total for T 671 DXT, T 281 DWZ / not 671, T 403 DGH', 'T 281 DWZ — TZS 120,000 | T 403 DGH — TZS 120'],
  ['GPS 240,000 total for T 671 DXT, T 281 DWZ / hiyo 671 sio, ni 403 DGH', 'T 281 DWZ — TZS | T 403 DGH — TZS'],
  ['GPS 80,000 each T 671 DXT, T 281 DWZ / only 281', 'Truck: T 281 DWZ | Kiasi: TZS 80,000'],
  ['GPS 240,000 total for T 671 DXT, T 281 DWZ, T 403 DGH / 403 DGH out, total stays 240k', 'T 281 DWZ — TZS 120,000'],
  [
    'svc contract mwezi T 537 DPK iringa garage 230k / ndio / na T 726 DLK pia gharama kama hiyo hiyo, garage hiyo hiyo, 230k',
    'Truck: T 726 DLK | Kiasi: TZS 230,000 | Iringa Roadside Garage',
  ],
  [
    'Safina wamelipa QT-0342 QIM TRANSPORT dollars / also HC-0364, same customer, 1,700 usd, that one went to HARBO LOGISTICS dollars / ndio',
    'Malipo yamerekodiwa | HC-0364 | USD 1,700 | HARBO LOGISTICS dollars',
  ],
  [
    'Jengo walikuja kulipa QT-0355 na HC-0368 / QT-0355 iende QIM TRANSPORT dollars, HC-0368 iende HARBO LOGISTICS dollars / ndio',
    'HC-0368 | USD 3,400 | HARBO LOGISTICS dollars',
  ],
  // An owner's trucks under one company
  [
    'bima ya mwezi Bima Salama 1,380,000 kwa magari ya Mariam Shayo yaliyo chini ya QIM TRANSPORT, isipokuwa T 514 DFL. Wagawane sawa',
    'QIM TRANSPORT (3 trucks — split) | T 676 DLG — TZS 460,000',
  ],
  // Whose funds are sent
  ['ongeza salio la Gurudumu Tyres 700000 kutoka operations', 'supplier topup | Gurudumu Tyres'],
  ['Peleka salio la Mizani 1.1m kwa Iringa', 'Kutoka: Mizani | Kwenda: Iringa'],
  ['Tuma 2m za Rusumo kwa Ulinzi', 'Kutoka: Rusumo | Kwenda: Ulinzi'],
  // The day is that of the money, and not of those it is for.
  ['fedha taslimu 2,500,000 zilizotolewa jana kwenye akaunti ya HARBO operations ya posho', '2026-10-19 | posho'],
  // Several invoices
  [
    'kopa ridge hc-0361 na hc-0287 zimelipwa full, HARBO LOGISTICS operations / hc-0287 iache kwanza, hela haijaonekana / ndio',
    'Malipo yamerekodiwa | Invoice: HC-0361',
  ],
  [
    'Pwani wamelipa HC-0350 na QT-0352 zote full / HARBO LOGISTICS dollars zote mbili',
    'HC-0350 | USD 6,800 | HARBO LOGISTICS dollars',
  ],
  [
    'Karanga Oils paid HL-0348 and QT-0374 in full by wire. HL one into HARBO LOGISTICS dollars, QT one into QIM TRANSPORT dollars / ndio',
    'QT-0374 | USD 1,950 | QIM TRANSPORT dollars',
  ],
  [
    'Kopa Ridge wamelipa HC-0361 na QT-0378 collections / hapana QT-0378 sio yote, ni laki tano',
    'QT-0378 | TZS 500,000',
  ],
  [
    'mlima steel wamelipa HL-0337 na HL-0382. ya dola iende harbo dollars, ya shilingi operations / ndio',
    'HL-0382 | Benk: Benki ya Pwani · HARBO LOGISTICS operations',
  ],
  ['HL-0370 na HL-0321 zote, harbo operations / ndio zote', 'Malipo yamerekodiwa | HL-0370 · | HL-0321 · '],
  [
    'HL-0370 2m na HL-0321 1.5m ziende harbo operations / ongeza HC-0346 / HL-0370 iwe 1m, tarehe jana',
    'invoice 3 | HL-0370 · Tanganyika Lake Traders — TZS 1,000,000 | Jumla: TZS 6,400,000 | 2026-10-19',
  ],
  ['lipa invoice zote za Tanganyika Lake kutoka QIM / kiasi 2m / ndio', 'invoice 14 | Thibitisha?'],
  ['lipa HL-0370 na HL-0321 harbo operations / lipa HL-0370 tu / ndio', 'Malipo yamerekodiwa | Invoice: HL-0370'],
  ['lipa HL-0370 na HL-0321 harbo operations / HL-0321 ni ya jana', 'Andika ndio kuona muhtasari tena'],
  ['wamelipa HL-0370, HL-0321 harbo operations. HL-0321 nusu tu', 'Sijachukua: "HL-0321 nusu"'],
  [
    'lipa HL-0370 na HL-0321 harbo operations / HL-0321 iende QIM collections / ndio',
    'HL-0370 · Tanganyika Lake Traders — TZS 2,700,000 → Benk: Benki ya Pwani | → Benk: Kilimo Savings Bank',
  ],
  // Another order waits behind the one that is open
  [
    'lipa HL-0370 na HL-0321 harbo operations / toa 50000 petty cash dar ya maji',
    'Malipo ya invoice 2 | Baada ya hii: "toa 50000',
  ],
  ['topup Kibaha 1m operations / na topup Gurudumu 500k pia kutoka operations', 'Kibaha Tyre Centre | Baada ya hii'],
  [
    'topup Kibaha 1m operations / na topup Gurudumu 500k pia kutoka operations / ndio',
    'TZS 1,000,000 → Kibaha Tyre Centre | Kwenda supplier: Gurudumu Tyres | TZS 500,000',
  ],
  [
    'Jengo wamelipa QT-0373 na HL-0309 zote collections / toa HL-0309, hiyo bado hawajalipa',
    'HL-0309: haitalipwa sasa | Invoice: QT-0373',
  ],
  ['topup Kibaha 1m operations / na Gurudumu 1.5m / ndio', 'Kwenda supplier: Gurudumu Tyres | TZS 1,500,000'],
  [
    'toa 25000 petty cash dar ya vocha / ndio. na nyingine 10,000 ya maji',
    'Petty cash Dar es Salaam | TZS 10,000 | Maelezo: maji',
  ],
  ['Kopa wamelipa QT-0378 na HC-0361 collections / QT-0378 peke yake kwa leo', 'HC-0361: haitalipwa sasa'],
  [
    'Pwani Clearing paid HL-0376 and HC-0282, harbo operations / HC-0282 only 1.2m, the other one full',
    'HL-0376 · Pwani Clearing & Forwarding — TZS 3,900,000 | HC-0282 · Pwani Clearing & Forwarding — TZS 1,200,000',
  ],
  [
    'Pwani Clearing paid HL-0376 and HC-0282, harbo operations / HC-0282 1.2m, nyingine iache',
    'HL-0376: haitalipwa sasa | Kiasi: TZS 1,200,000',
  ],
  // One amount for several invoices
  [
    'Kopa Ridge wameweka 7.8m collections leo / ni za QT-0255 na QT-0315',
    'QT-0255 · Kopa Ridge Mining — TZS 3,900,000 | QT-0315 · Kopa Ridge Mining — TZS 3,900,000 | QIM TRANSPORT collections',
  ],
  [
    'Kopa Ridge wameweka 7m collections leo / ni za QT-0255 na QT-0315 / QT-0255 yote, iliyobaki QT-0315',
    'QT-0315 · Kopa Ridge Mining — TZS 3,100,000',
  ],
  ['QT-0255, QT-0315 zimelipwa kwa pamoja 7m QIM collections', 'TZS 7,000,000 si jumla ya invoice hizo'],
  [
    'QT-0255 and QT-0315 were paid in one transfer, 7m / QIM collections / 3.9m na 3.1m',
    'QT-0255 · Kopa Ridge Mining — TZS 3,900,000 | QT-0315 · Kopa Ridge Mining — TZS 3,100,000',
  ],
  ['QT-0255, QT-0315 zimelipwa 7m QIM collections / QT-0255 5m', 'QT-0255 | TZS 5,000,000 | QT-0315 | TZS 2,000,000'],
  ['QT-0255, QT-0315 zimelipwa 9,204,000 QIM collections', 'QT-0315 · Kopa Ridge Mining — TZS 3,900,000'],
  ["HL-0376 wamelipa 2m harbo operations / the rest I'll pay tomorrow / ndio", 'Tarehe: 2026-10-20'],
  [
    'HC-0319 imelipwa ops, na weighbridge ya 617 DAR ilipwe / ndio',
    'Weighbridge subscription | Truck: T 617 DAR | TZS 60,000',
  ],
  ['malipo qt 294 mil 2.2 collections tar 16', 'QT-0294 | TZS 2,200,000 | 2026-10-16'],
  // "Too" and "both" say that there is another one
  [
    'pay T 952 DZX weighbridge for september / and the october one too / yes both',
    'T 952 DZX · Weighbridge subscription, mwezi 9 | mwezi 10',
  ],
  ['pay T 952 DZX weighbridge for september / yes both', 'Hapa kuna moja tu'],
  ['pay T 952 DZX weighbridge for september / no, october', 'Mwezi: 10'],
  // What is left out has to be known, and an amount beside it is never passed over
  ['HL-0370, HL-0321 na HL-0376 zimelipwa zote, harbo operations / ya katikati iache', 'HL-0321: haitalipwa sasa'],
  ['HL-0370 na HL-0321 zote, harbo operations / ile ya Mbeya iache', 'Ipi iachwe?'],
  [
    'HL-0370 na HL-0321 zote, harbo operations / only HL-0370 and 1.2m of it',
    'Sijachukua: "and 1.2m of it" | bado hakuna cha kuthibitisha',
  ],
  // What is right, or wrong, and only then what it shall be
  ['topup Ulinzi 1m kutoka collections / yes, only the supplier is wrong: Mizani', 'Mizani Weighbridge Agents'],
  ['toa 45000 petty cash Tunduma chakula / kiasi sahihi akaunti sahihi lakini ilikuwa juzi', 'Tarehe: 2026-10-18'],
  ['toa 200000 petty cash Tunduma / tumia akaunti ya Dar, Tunduma hakuna hela', 'Petty cash Dar es Salaam'],
  ['toa 600000 fuel float / can you date it 17 October?', 'Tarehe: 2026-10-17'],
  // Two figures that make a third
  ['Esther Swai amechukua 250,000 matibabu / aliongezewa 50,000, jumla ni 300,000', 'Kiasi: TZS 300,000'],
  // Funds of the supplier pay it: money of an account first comes there, with the same yes
  [
    'lipa bima ya T 504 DWS kutoka petty cash dar',
    '1. Kutoka Cash · Petty cash Dar es Salaam: TZS 475,000 → salio letu kwa Bima Salama | Thibitisha?',
  ],
  [
    'lipa bima ya T 504 DWS / kutoka operations / ndio',
    'Salio limeongezwa kutoka Benki ya Pwani · HARBO LOGISTICS operations: TZS 475,000 | Malipo yamefanikiwa',
  ],
  [
    'personal expense Esther Swai 100,000 petty cash Dar, luku / weka kwenye T 810 DVD',
    'luku, T 810 DVD | Thibitisha?',
  ],
  ['lipa bima ya T 504 DWS kutoka operations / kutoka salio lao', 'Yanakatwa kwenye salio la: Bima Salama'],
  [
    'lipa bima ya T 504 DWS / toa kwenye deposit yetu ya Bima Salama. ni ile ambayo ilikuwa haijalipwa',
    'Yanakatwa kwenye salio la: Bima Salama | Thibitisha?',
  ],
  [
    'lipa bima ya T 504 DWS / bima ya T 504 DWS, imelipwa petty cash dar jana',
    'Kutoka Cash · Petty cash Dar es Salaam | Tarehe malipo: 2026-10-19',
  ],
  [
    'lipa bima ya T 504 DWS na T 790 DAW / zote toka harbo operations',
    'T 790 DAW | HARBO LOGISTICS operations: TZS 930,000 | Thibitisha?',
  ],
  [
    'lipa bima ya T 504 DWS 200k na weighbridge ya T 476 DMU 95k / ndio zote',
    'T 504 DWS · Truck insurance, mwezi 10 — TZS 200,000 | T 476 DMU · Weighbridge subscription, mwezi 10 — TZS 95,000',
  ],
  // What it only points at was named before
  [
    'matumizi ya Charles Sabuni 200000 dawa / ndio / mapato ya mmiliki huyo huyo, 700000, mauzo ya mahindi',
    'revenue | Charles Sabuni | TZS 700,000 | Maelezo: mauzo ya mahindi',
  ],
  [
    'lipa deni la bima ya T 790 DAW 455000 / ndio / halafu ya T 744 DBK, 480,000',
    'Truck insurance | T 744 DBK | 480,000',
  ],
  [
    'Mto Copper wamelipa HL-0372 yote operations / ndio / HC-0335 nayo wameilipa yote, hapo hapo',
    'HC-0335 | HARBO LOGISTICS operations',
  ],
  [
    'Jengo wamelipa QT-0373 na HL-0309 zote, QIM collections / toa HL-0309, hiyo bado / ndio',
    'Malipo yamerekodiwa | Invoice: QT-0373',
  ],
  // An answer, a cancelled order and a booking are pointed at as well
  [
    'petty cash ya tunduma imebaki ngapi? / toa hapo elfu themanini, posho ya mlinzi',
    'Petty cash Tunduma | TZS 80,000',
  ],
  ['petty cash zina ngapi? / toa hapo 50000 ya chai', 'Ni akaunti gani'],
  [
    'Safina wanadaiwa ngapi kwenye HC-0319? / wamemaliza hiyo jana, HARBO operations. ingiza',
    'HC-0319 | HARBO LOGISTICS operations | 2026-10-19',
  ],
  ['790 DAW tunadaiwa bima kiasi gani? / Ilipe yote basi, funds za Bima Salama', 'T 790 DAW | Malipo: TZS 455,000'],
  ['gari T 402 DAB iko wapi? / lipa service yake', 'Service contract | Truck: T 402 DAB'],
  ['mizani ya T 816 DQV imelipwa? / sawa, lipa sasa', 'Weighbridge subscription | T 816 DQV'],
  ['salio la Chakula Bora? / yote iliyobaki ihamie kwenye funds za QIM', 'Kutoka: Chakula | Kwenda: QIM | TZS 300,000'],
  [
    'Rusumo Border top up 4m HARBO operations / acha, futa hiyo / Waongezee Mpaka Clearing hiyo 4m, akaunti hiyohiyo',
    'HARBO LOGISTICS operations | Mpaka Clearing Agents | TZS 4,000,000',
  ],
  ['toa 500,000 kwenye salio lao upeleke Mizani', 'sijui pesa hiyo'],
  ['salio la Ulinzi / toa 500,000 kwenye salio lao upeleke Mizani', 'Kutoka: Ulinzi | Kwenda: Mizani'],
  ['salio la Kibaha / Gurudumu wamelalamika, waongezee 2m kutoka operations', 'Kwenda supplier: Gurudumu'],
  ['bima ya T 790 DAW inadaiwa ngapi? / ilipe nusu kwanza', 'T 790 DAW | Malipo: TZS 227,500'],
  [
    'nionyeshe gharama za mwezi za 506 DAK ambazo hazijalipwa / lipa zote mbili, kila moja kutoka kwenye balance ya supplier wake',
    'Service contract | Weighbridge subscription | Jumla: TZS 335,000',
  ],
  [
    'topup Kibaha 1m operations / ghairi / badala yake Gurudumu, kiasi hicho hicho, akaunti ile ile',
    'HARBO LOGISTICS operations | Gurudumu Tyres | TZS 1,000,000',
  ],
  ['Safina wamelipa HC-0319 operations / ndio / bado wanadaiwa ngapi?', 'Safina Cold Foods: 5'],
  [
    'Pwani Clearing HL-0376 imelipwa full, operations / ndio / na HC-0282 pia nimeiona sasa hivi, full, akaunti ileile',
    'HC-0282 | HARBO LOGISTICS operations',
  ],
  // What comes in addition is booked after the one that waits
  [
    'Baobab wametuma dola 2,100 za QT-0377 QIM dollars / ongeza na HC-0379 yao, nayo imelipwa yote, dola 4,600, akaunti hiyo hiyo / ndio',
    'Malipo yamerekodiwa | HC-0379 | USD 4,600',
  ],
  [
    'toa 75000 petty cash dar ya sabuni / na pia toa 40000 petty cash tunduma ya maji / ndio',
    '75,000 | Petty cash Tunduma | Kiasi: TZS 40,000 | Maelezo: maji',
  ],
  ['toa 150000 petty cash dar ya dawa / na pia 50,000 ya nauli / ndio', '150,000 | Kiasi: TZS 50,000 | Maelezo: nauli'],
  // The same for somebody else
  [
    'matumizi ya Kassim Mfinanga 130000 dawa / ndio / mapato ya mmiliki huyo huyo, 500,000, mauzo ya betri',
    'Personal revenue | Kassim Mfinanga | Maelezo: mauzo ya betri',
  ],
  ['lipa weighbridge T 476 DMU / ndio / asante. sasa na ya T 617 DAR', 'Truck: T 617 DAR | Malipo: TZS 60,000'],
  ['topup kibaha 1m operations / ndio / gurudumu pia', 'Gurudumu Tyres | Kiasi: TZS 1,000,000'],
  ['topup kibaha 1m operations / ndio / hiyo hiyo kwa fundi lakini 800k', 'Fundi Truck Spares | Kiasi: TZS 800,000'],
  // Which account it isn't, and whose name the one before is
  [
    'Mabati na saruji za Thomas Maro, mwenye gari, jumla 2,340,000. Usitoe QIM, hii imelipwa na HARBO operations',
    'HARBO LOGISTICS operations | Truck owner: Thomas Maro | TZS 2,340,000 | Maelezo: Mabati na saruji',
  ],
  // The day of what was done, also beside it, but not that of the cost which is paid
  ['weighbridge ya 816 DQV ya tarehe 18 imelipwa, 85,000', 'gharama: 2026-10-18 | Tarehe malipo: 2026-10-20'],
  ['weighbridge ya 816 DQV imelipwa tarehe 18, 85,000', 'Tarehe malipo: 2026-10-18'],
  [
    'lipa weighbridge ya 816 DQV / ndio, ni ileile ya tarehe 18, lipa toka kwenye fedha zetu Mizani',
    'gharama: 2026-10-18 | Tarehe malipo: 2026-10-20',
  ],
  // Behind a noun of the order, "ya jumamosi" is its day; of goods, it is theirs. What is left of an order is named back.
  ['crane share Salum Macha 1,050,000 personal revenue ya jumamosi', 'Tarehe: 2026-10-17 | Maelezo: crane share'],
  ['toa 100k petty cash dar, sherehe ya jumamosi', 'Tarehe: 2026-10-20 | Maelezo: sherehe ya jumamosi'],
  ['HL-0376 imelipwa yote operations, demurrage pamoja', 'Sijachukua: "demurrage" | Kiasi: TZS 3,900,000'],
  ['withdraw 220k fuel float since generator died', 'Sijachukua: "since generator died" | Kiasi: TZS 220,000'],
  ['weka service ya T 202 DMW 285,000 Morogoro Diesel Clinic. Ilifanyika jumamosi hii iliyopita', 'Tarehe: 2026-10-17'],
  ['Esther Swai kauza mahindi, 3.1m, hela ilipokelewa jana. personal revenue', 'Tarehe: 2026-10-19'],
  ['toa 50000 petty cash dar ya chai, mgeni alikuja jana', 'Tarehe: 2026-10-20'],
  // What is said of the value before it only tells why.
  ['toa 500000 operations jana / today I mean. Yesterday was only the email', 'Tarehe: 2026-10-20'],
  [
    'Ziwa Grain wamelipa QT-0204, 2.2m, QIM collections / ndio lakini ni 2m sio 2.2, laki mbili wamebakiza',
    'Kiasi: TZS 2,000,000',
  ],
  [
    'topup Ulinzi 3m kutoka Ziwa / hapana Ziwa ni ya mafuta, usiiguse. QIM collections',
    'QIM TRANSPORT collections | Kwenda supplier: Ulinzi',
  ],
  ['topup Gurudumu 2m from QIM collections / QIM ni ya mishahara, usiiguse', 'Sikuona cha kubadilisha'],
  [
    'toa 500000 operations / Hapana, petty cash Dar. Operations imebaki kidogo',
    'Benk: Cash · Petty cash Dar es Salaam',
  ],
  [
    'matumizi ya Charles Sabuni 200000 dawa / Charles Mfinanga samahani 😅 hawa kina Charles wananichanganya',
    'Charles Mfinanga',
  ],
  // Back to what it was, and other ways to count
  // What is cut off the amount is less than what is left of it.
  ['Nyota HL-0383 received 4200 usd HARBO dollars / 4150, they deducted charges', 'USD 4,150'],
  ['topup Kibaha 3m operations / 2m / hapana, 3 ilikuwa sahihi, nilisoma ya supplier mwingine', 'Kiasi: TZS 3,000,000'],
  ['topup Kibaha 2m operations / fanya 2.5 / hapana rudisha ile 2 ya mwanzo', 'Kiasi: TZS 2,000,000'],
  ['matumizi ya Agnes Maro 640000 matibabu / kuna dawa pia 85,000, ziingize humo humo iwe moja', 'Kiasi: TZS 725,000'],
  ['topup Gurudumu 25,000,000 operations / zero moja imezidi hapo 🙈', 'Kiasi: TZS 2,500,000'],
  [
    'Umoja Relief paid QT-0369, QIM dollars / sorry, only half of it has arrived. The other half they send next week',
    'USD 1,950',
  ],
  // What it is for
  [
    "toa 50000 petty cash dar for the tyre guy / it isn't for tyres, ni mafundi umeme wa ofisi. sorry long day",
    'Maelezo: mafundi umeme wa ofisi',
  ],
  [
    'Cash 5m operations kwa matengenezo ya geti / futa hiyo, laki tano inatosha. Itoke petty cash ya Dar, kazi ni ile ile geti',
    'Petty cash Dar es Salaam | TZS 500,000 | Maelezo: matengenezo ya geti',
  ],
  // In several messages
  ['tracking ya T 133 DPA / 48000 / ulinzi', 'T 133 DPA | Jina: tracking | Kiasi: TZS 48,000 | Ulinzi Escort Services'],
  [
    'Kibaha 1.2m / ni topup kutoka collections',
    'supplier topup | QIM TRANSPORT collections | Kibaha Tyre Centre | 1,200,000',
  ],
  [
    'toa 400000 petty cash dar / ndio / toa na 100000 hapohapo ya dawa',
    'Petty cash Dar es Salaam | 100,000 | Maelezo: dawa',
  ],
  ['salio la QIM / hamishia 1m kwao kutoka Fundi', 'Kutoka: Fundi Truck Spares | Kwenda: QIM'],
  // An everyday word amid a name is nobody's name, and a misspelt account isn't the supplier before it.
  ['topup Ulinzi 1.6m kutoka operations / bora iwe milioni mbili', 'Ulinzi Escort Services | TZS 2,000,000'],
  ['hamisha 3m qim collecshon kwenda ulinzi', 'QIM TRANSPORT collections | Ulinzi Escort Services'],
  ['topup gurudumu 2m from harbo operations, not QIM', 'HARBO LOGISTICS operations | Gurudumu Tyres'],
  // One truck takes the place of another
  [
    'tracking ya mwezi ya T 281 DWZ na T 537 DPK, 40,000 kila lori, Ulinzi / Samahani, la pili si T 537 DPK. Ni T 632 DFU. / toa 281',
    'T 632 DFU — TZS 40,000 | (1 truck',
  ],
  ['bima ya mwezi T 160 DXJ na T 321 DVG, 400k kila lori / sio 321 ni 403', 'T 160 DXJ — TZS 400,000 | T 403 DGH'],
  ['lipa deni la mizani la T 355 DNJ / kumbe la T 381 DZB ndilo la kulipa', 'Truck: T 381 DZB | Malipo: TZS 105,000'],
  // Who gives, and why
  // The day that is there already is no note.
  ['hamisha 3m Ulinzi kwenda Mizani jana / 3m ya jana', 'Tarehe: 2026-10-19\n\nUlinzi'],
  ['balance transfer 5m / Mpaka kwenda Mizani', 'Kutoka: Mpaka | Kwenda: Mizani'],
  ['hamisha 5m Ulinzi kwenda Mizani / nimegeuza, mizani ndo watoe ulinzi wapokee', 'Kutoka: Mizani | Kwenda: Ulinzi'],
  // Whoever is named in place of another takes the other's place; without one, no yes counts
  ['hamisha 650,000 QIM kwenda Gurudumu / Gurudumu hapana, Kibaha Tyre', 'Kutoka: QIM | Kwenda: Kibaha Tyre Centre'],
  ['hamisha 650,000 QIM kwenda Gurudumu / Mizani. QIM hapana', 'Kutoka: Mizani | Kwenda: Gurudumu'],
  ['hamisha 650,000 QIM kwenda Gurudumu / Gurudumu hapana, kiasi 500k', 'sijui iwe nini badala yake'],
  ['parking T 202 DMW 60k Mizani / sio T 202 DMW, T 504 DWS', 'Truck: T 504 DWS | Supplier: Mizani'],
  // Somebody of the books is no note, unless he is called one
  ['toa 50k petty cash dar / Kibaha Tyre', 'Sijachukua: "Kibaha Tyre" | Sijui maneno hayo'],
  ['hamisha 900k QIM kwenda Gurudumu Kibaha', 'Sijachukua: "Kibaha" | Sijui maneno hayo'],
  ['toa 50k petty cash dar / kwa ajili ya Kibaha Tyre', 'Maelezo: Kibaha Tyre'],
  ['transfer 5m from Ulinzi to Mizani / wrong way round, Mizani gives, Ulinzi gets', 'Kutoka: Mizani | Kwenda: Ulinzi'],
  ['Mizani has too much sitting there, shift 4m of it to Ulinzi', 'Kutoka: Mizani | Kwenda: Ulinzi'],
  ['toa 60000 petty cash dar ya mafuta / sababu ibadilishe: matairi ya pikipiki', 'Maelezo: matairi ya pikipiki'],
  // Two parts are two records
  [
    'topup Mkuki Chalinze 4m kutoka operations / nusu yake iende Morogoro / ndio',
    'TZS 2,000,000 → Mkuki Energies Chalinze | TZS 2,000,000 → Morogoro Diesel Clinic',
  ],
  [
    'topup Kibaha 4m operations / 3m kibaha, 1m Gurudumu / kutoka fuel float',
    'Fuel float\nKwenda supplier: Kibaha Tyre Centre | Fuel float\nKwenda supplier: Gurudumu Tyres | Thibitisha zote 2',
  ],
  // What a bank took beside a payment is no part of it
  [
    'HC-0361 imelipwa yote operations, makato 2,000 ya benki / ndio',
    'TZS 3,900,000 | Inayofuata | Kiasi: TZS 2,000 | Maelezo: makato ya benki',
  ],
  ['topup Gurudumu 500k kutoka operations, bank charges 1,500', 'Kiasi: TZS 500,000 | Baada ya hii: "toa 1500'],
  // Below several that one yes books, a reply speaks of one of them, of all, or of another order
  [
    'topup Mkuki Chalinze 4m operations / nusu yake iende Morogoro / ndio lakini ya pili iwe 1m',
    'Mkuki Energies Chalinze | Kiasi: TZS 2,000,000 | Morogoro Diesel Clinic | Kiasi: TZS 1,000,000 | Thibitisha zote 2',
  ],
  [
    'topup Mkuki Chalinze 4m operations / nusu yake iende Morogoro / zote ni za jana',
    'Tarehe: 2026-10-19 | Morogoro Diesel Clinic | Tarehe: 2026-10-19 | Thibitisha zote 2',
  ],
  [
    'topup Mkuki Chalinze 4m operations / nusu yake iende Morogoro / ongeza Gurudumu 100k pia',
    'Thibitisha zote 2 | Baada ya hii: "ongeza Gurudumu 100k',
  ],
  ['HL-0370 na HL-0321 zimelipwa zote, harbo operations / sawa zifunge zote mbili', 'Malipo yamerekodiwa'],
  // One that is refused is named, and keeps none of the others back
  [
    'topup Gurudumu 1.2m petty cash Tunduma / 600k Gurudumu, 600k Kibaha na 100k Ulinzi / ndio',
    'TZS 600,000 → Gurudumu Tyres | ✗ | Kibaha Tyre Centre | TZS 100,000 → Ulinzi Escort | Zilizobaki: | Kwenda supplier: Kibaha',
  ],
  [
    'tracking ya mwezi ya T 816 DQV 45,000 Ulinzi / ndio / ongeza na parking yake, 70,000, supplier huyo huyo',
    'T 816 DQV | Jina: parking | Ulinzi Escort Services',
  ],
  [
    'toa 80000 petty cash dar ya maua / ndio / toa 35000 petty cash hiyo hiyo ya nauli',
    'Petty cash Dar es Salaam | TZS 35,000',
  ],
  // A question between
  ['weka 3m kwa Kibaha kutoka operations / salio lao ni ngapi?', 'Salio la Kibaha Tyre Centre: TZS 4,000,000'],
  [
    'toa 300,000 petty cash Dar ya maji / subiri kwanza. Zuberi anachukua 500,000 petty cash Tunduma, za safari ya Dodoma. Iingize',
    'Tunduma | TZS 500,000 | safari ya Dodoma',
  ],
  ['lipa bima ya T 748 DUG / hivi hiyo gari iko wapi sasa hivi?', 'Lori T 748 DUG | bado inasubiri'],
  ['toa 200000 petty cash dar / hiyo akaunti ina kiasi gani?', 'Petty cash Dar es Salaam: TZS 1,540,000'],
  // Also without a question mark, and the draft stays as it was
  ['topup Gurudumu 300000 fuel float / salio operations / ndio', 'Fuel float | Kwenda supplier: Gurudumu Tyres'],
  ['topup Kibaha 1m operations / na topup Gurudumu 500k pia kutoka operations / salio gurudumu', 'Salio la Gurudumu'],
  ['toa 50000 petty cash dar / toa kwenye salio la QIM', 'Benk: Kilimo Savings Bank · QIM TRANSPORT collections'],
  // Why the amount is another one
  ['tuma 12m Nuru Isaka kutoka operations / 12 nyingi weka 9', 'Kiasi: TZS 9,000,000'],
  ['toa 300k operations taxi / 300 haitoshi, fanya 350', 'Kiasi: TZS 350,000'],
  ['ongeza 2m Kasumbalesa toka fuel float / punguza iwe nusu', 'Kiasi: TZS 1,000,000'],
  ['toa 200000 petty cash dar / ndio ila tarehe iwe ya jumamosi', 'Tarehe: 2026-10-17'],
  // One yes has all invoices, and what is said of a day is of each
  [
    'Jengo wamelipa HL-0309 na QT-0373 zote, collections / tarehe jana / ndio',
    'HL-0309 · Jengo | QT-0373 · Jengo | Tarehe: 2026-10-19',
  ],
  ['Jengo 2.45m imelipa HL-0309 na QT-0373, operations / iliingia ijumaa / ndio', 'QT-0373 | Tarehe: 2026-10-16'],
  [
    'Tanganyika Lake cleared inv 370 and 321, both full, into operations',
    'HL-0370 · | HL-0321 · | Jumla: TZS 5,400,000 | Thibitisha?',
  ],
  // The summary answers what is asked of it
  ['personal revenue Mwajuma Mkumbo 4m ameuza kiwanja / hiyo inaingia wapi?', 'Supplier: QIM'],
  ['toa 200000 petty cash dar / ndio / imebaki ngapi humo?', 'Petty cash Dar es Salaam: TZS 1,340,000'],
  ['lipa weighbridge ya 103, 30k / DNG', 'Truck: T 103 DNG | Malipo: TZS 30,000'],
  [
    'parking 90,000 Ulinzi split T 403 DGH, T 575 DRU, T 281 DWZ / take out 281',
    'Jina: parking | T 403 DGH — TZS 45,000',
  ],
  ['lipa insurance 744 DBK / ya agosti, yote', 'Mwezi: 8 | Malipo: TZS 480,000'],
  ['lipa weighbridge ya T 952 DZX ya september, fund za Mizani', 'Mwezi: 9 | Malipo: TZS 95,000'],
  ['lipa weighbridge 764 DHM 30k / hapana, ya 103 DQC', 'Truck: T 103 DQC | Malipo: TZS 30,000'],
  ['weka 2m Gurudumu toka fuel float / hapana, tutatumia operations', 'HARBO LOGISTICS operations'],
  ['lipa service ya 793 DJN / ndio / asante. na ya 919 DBP', 'Truck: T 919 DBP'],
  // What is dictated is kept whole, and what is added joins it
  ['toa 95,000 petty cash dar, viza / add note madereva watatu Zambia', 'Maelezo: viza, madereva watatu Zambia'],
  ['ulinzi gps 50k T 113 DPH / jina liwe GPS tracking October', 'Jina: GPS tracking October'],
  ['hamisha 700k Rusumo kwenda Mpaka Clearing / yes but date it 18th', 'Tarehe: 2026-10-18'],
  ['petty cash dar 45k stationery / no wait it was for printer toner', 'Maelezo: printer toner'],
  ['toa 200k petty cash dar ya usafi / ya wiki iliyopita', 'Maelezo: usafi, wiki iliyopita'],
  // Another sum than the one shown
  ['toa 200k petty cash dar ya usafi / pamoja na sabuni 20k', 'Sikuona cha kubadilisha'],
  ['Jengo QT-0373 1.1m collections / 100k wamekata kodi', 'Sikuona cha kubadilisha'],
  [
    'Jengo HL-0309 1,323,000 harbo ops / hiyo 27,000 ni kodi ya zuio, iache wazi / ndio',
    'Malipo yamerekodiwa | 1,323,000',
  ],
  ['HL-0382 mlima 3.9m operations / bank charges 5000', 'Kiasi: TZS 3,900,000'],
  ['petty cash dar 120k lunch ya wageni / lunch ilikuwa 130k', 'Kiasi: TZS 130,000'],
  ['topup Kibaha 1m operations tarehe 19 / 19 hapana, 18', 'Tarehe: 2026-10-18'],
  ['Ibrahim Mtui school fees 1.1m / change to house rent', 'Ibrahim Mtui | Maelezo: house rent'],
  ['toa 80000 petty cash dar ya mafuta ya pikipiki / hapana, chakula', 'Maelezo: chakula'],
  ['Jengo HL-0309 1,350,000 harbo ops / nusu yake tu ndo imeingia', 'Kiasi: TZS 675,000'],
  [
    'top up Morogoro Diesel 275,000 operations / hapana, hiyo haikutoka benki. ni credit note yao, ongeza salio tu',
    'Thibitisha kuongeza salio | Morogoro Diesel Clinic | Maelezo: credit note yao',
  ],
  [
    'Agnes Maro 300k family support / kumbe ni ya cement, weka building materials',
    'Maelezo: cement, building materials',
  ],
  ['toa 300k operations / simu imeisha, ndio', 'Sikuona cha kubadilisha'],
  ['gps T 403 DGH na T 671 DXT ulinzi 90k jumla / weka 321 pia', 'Kiasi ni kidogo mno'],
  ['toa 900k operations ya kodi / sio 900 ni 90', 'Kiasi: TZS 90,000 | Maelezo: kodi'],
  ['topup Kibaha 2.5m operations / only half of that today', 'Kiasi: TZS 1,250,000'],
  ['toa 300k operations ya kodi / weka na note risiti namba 4471', 'Maelezo: kodi, risiti namba 4471'],
  ['Agnes Maro 300k school fees / jumla ni 350,000', 'Kiasi: TZS 350,000 | Maelezo: school fees'],
  ['Agnes Maro 300k school fees / iite msiba badala ya school fees', 'Maelezo: msiba'],
  ['toa 400k operations / hapana usirekodi, ni pesa ya HC-0379', 'imeghairiwa'],
  // What will be left, of the debt and where the money comes from; whoever gets it has his balance told
  [
    'Mto Copper HL-0372 1.2m operations / itabaki ngapi hapo?',
    'Deni la HL-0372 litabaki TZS 1,000,000 | Kiasi: TZS 1,200,000',
  ],
  ['toa 900k operations ya kodi / itabaki ngapi?', 'HARBO LOGISTICS operations litabaki TZS | Kiasi: TZS 900,000'],
  // How much, from where and what for, below what is open, is no order of its own
  [
    'personal expense Charles Ndunguru 550000 / kodi ya nyumba 550,000, operations',
    'Truck owner: Charles Ndunguru | HARBO LOGISTICS operations | Maelezo: kodi ya nyumba',
  ],
  // Whoever waits may also say what is wrong, and what keeps him is no note
  ['withdraw 4m salary account, overtime / hold on, 4.4', 'Kiasi: TZS 4,400,000'],
  ['Gurudumu topup 1.5m fuel float / hold on 2', 'Sijaelewa: 2'],
  ['toa 120,000 petty cash dar / sec, simu', 'Sawa, nasubiri.'],
  ['Gurudumu topup 1.5m fuel float / subiri, Zawadi', 'Sijaelewa: Zawadi'],
  ['toa 120,000 petty cash dar / weekly share ya owners', 'Maelezo: weekly share ya owners'],
  ['toa 120,000 petty cash dar / namba ya akaunti', '06619236980 | cash withdraw bado inasubiri'],
  ['toa 120,000 petty cash dar / simu inaita', 'Sikuona cha kubadilisha'],
  ['Gurudumu topup 1.5m fuel float / oh no, Kibaha Tyre', 'Kwenda supplier: Kibaha Tyre Centre'],
  // A yes chooses neither of two ways
  ['topup Gurudumu 1m operations / weka Tunduma / ndio', 'Unamaanisha ipi?'],
  // "Ya Dar", "ya 17": whatever the records or the calendar know is no note
  ['petty cash tunduma toa 120,000 posho / toa kwenye ya Dar badala yake', 'Petty cash Dar es Salaam | Maelezo: posho'],
  ['toa 120,000 petty cash tunduma ya maji / ya Dar', 'Petty cash Dar es Salaam | Maelezo: maji'],
  ['toa 120,000 petty cash tunduma ya maji / weka tarehe ya 18', 'Tarehe: 2026-10-18 | Maelezo: maji'],
  ['topup Kibaha 1m operations / ni ya 17', 'Tarehe: 2026-10-17'],
  ['topup Kibaha 1m operations / change the date to 17', 'Tarehe: 2026-10-17'],
  ['toa 120,000 petty cash dar ya mafuta / ya 403', 'Kiasi: TZS 120,000 | Maelezo: mafuta ya T 403 DGH'],
  // Of what is paid, the summary has only the payment
  ['lipa weighbridge ya 764 / hiyo ni ya lini?', 'T 764 DHM · Mizani Weighbridge Agents · 2026-10-12 | Thibitisha?'],
  ['lipa insurance ya 221 DVF / sina uhakika kama haijalipwa', ' · bado TZS 450,000 | Thibitisha?'],
  ['lipa insurance ya 221 DVF / is 636 DEX also unpaid?', 'Monthly expenses ambazo hazijalipwa — T 636 DEX'],
  // Where a truck is, and who is out of it, changes nobody
  ['Ulinzi gps 90,000 T 671 DXT / T 671 DXT imekwama Tunduma', 'Supplier: Ulinzi'],
  ['Ulinzi gps 90,000 T 671 DXT / gari iko Morogoro', 'Sikuona cha kubadilisha'],
  ['toa 120,000 petty cash dar / mechanic is in Tunduma', 'Sikuona cha kubadilisha'],
  // Whoever is out of it has to be somebody else
  ['topup Gurudumu 1m operations / Gurudumu wamefunga', 'Kwenda supplier gani?'],
  ['Matumizi ya Esther Ngowi, bati 1.6m / itoke operations sio QIM, alilipwa kwa benki', 'HARBO LOGISTICS operations'],
  // Once the source is named, nothing says that it wasn't
  ['yusuph bakari hospitali laki nne, binafsi / itoke benki operations, si QIM', 'Maelezo: hospitali\n\nThibitisha'],
  ['deni la service ya 945 duc limalizwe leo / ndio limalize', '✓ Malipo yamefanikiwa'],
  // Whoever is "he", "they" or "this truck" stands in the summary
  ['personal expense Ibrahim Swai 1.2m pembejeo / ana gari gani huyo?', 'Ibrahim Swai: lori T 221 DVF'],
  ['personal revenue Rashid Swai 4m harvest / does he have any other revenue this month?', 'Rashid Swai · mwezi huu'],
  ['topup Gurudumu 1m operations / how much do they hold for us at the moment?', 'Salio la Gurudumu Tyres'],
  ['service contract T 726 DLK 240k iringa garage / hii gari ina service nyingine october?', 'T 726 DLK · October'],
  ['QT-0315 na QT-0255 Kopa Ridge wamelipa zote QIM collections / hizo zote ni za Mwanza?', 'Dar es Salaam → Mwanza'],
  [
    'hamisha 2m kutoka Mkuki Chalinze kwenda Kibaha / how much will remain at Chalinze afterwards?',
    'baada ya transfer',
  ],
  // Behind an answer about another one, a yes in any words brings the summary back
  ['HC-0364 safina $1,700 harbo dollars / safina wanadaiwa ngapi QT-0342? / ok. yes save the first one', 'Thibitisha?'],
  [
    'pay insurance 221 DVF full from Bima Salama funds / is 636 DEX also unpaid? / leave that one. yes for 221',
    'Truck: T 221 DVF | Thibitisha?',
  ],
  // What is done first, or tomorrow, changes nothing, and whoever has enough gets nothing
  ['topup Gurudumu 1m operations / nitathibitisha kesho', 'Sawa, nasubiri. | Kiasi: TZS 1,000,000'],
  ['topup Gurudumu 1m operations / hang on, let me find the receipt first', 'Sawa, nasubiri.'],
  ['topup Gurudumu 1m / ngoja nimuulize boss', 'Sawa, nasubiri. | Kutoka benk gani?'],
  ['toa 1m operations / wait, for the guards', 'Maelezo: the guards'],
  ['topup Gurudumu 1m operations / plenty. Leave it then.', 'imeghairiwa'],
  // Whoever has paid himself is part of the note
  [
    'topup Kibaha 500k operations / hapana bila benki, boss kawalipa mfukoni kwake',
    'Maelezo: boss kawalipa mfukoni kwake',
  ],
  // What is asked beside a summary is answered, whatever stands before it
  ['topup Gurudumu 1m operations / hold on, who is the owner of T 476 DMU?', 'mmiliki Jackson Tarimo'],
  ['lipa weighbridge ya 764 / hiyo ni ya tarehe ngapi?', 'T 764 DHM · Mizani Weighbridge Agents · 2026-10-12'],
  ['Baobab paid HL-0235, harbo dollars / what else do they still owe us?', 'HL-0235 hapo juu'],
  ['Nyota wamelipa HC-0190 operations / kuna invoice nyingine yao ya shilingi bado?', 'Nyota Fertilisers · TZS'],
  ['lipa insurance ya 810 DVD / hii gari ina madeni mengine?', 'Gharama ambazo hazijalipwa — T 810 DVD'],
  ['service T 632 DFU 255k Morogoro Diesel / hiyo gari ina weighbridge haijalipwa?', 'Weighbridge subscription'],
  ['lipa insurance ya 810 DVD / how much do we have at bima salama', 'Salio la Bima Salama Insurance'],
  [
    'safina HC-0364 $1,700 harbo dollars / invoice yenyewe ni ya tarehe ngapi?',
    'HC-0364 · Safina Cold Foods · 2026-10-13',
  ],
  ['hamisha 2m Ulinzi kwenda Mizani / how much does ulinzi have?', 'Salio la Ulinzi Escort Services: TZS 26'],
  // Behind a yes, talk about people changes nothing, and a cheque that came back does
  ['HC-0361 kopa ridge wamelipa yote, operations / ndio ingiza tu, hundi zao huwa hazirudi / ndio', 'kwa mafanikio'],
  ['HC-0361 kopa ridge wamelipa yote, operations / ndio, hundi imerudi / ndio', 'Thibitisha?'],
  ['HC-0361 kopa ridge wamelipa yote, operations / ndio, wametuma kama walivyoahidi / ndio', 'kwa mafanikio'],
  // What it shall be stands behind the reason, or before it
  ['HC-0361 kopa ridge wamelipa yote, operations / hapana nimecheki statement ni 1.9m tu', 'Kiasi: TZS 1,900,000'],
  ['karanga HL-0348 usd 4,900 harbo dollars / weka 4,850, benki imekata 50', 'USD 4,850'],
  ['toa 490,000 operations, maji / tarehe ya jana, kiasi ni 480', 'Kiasi: TZS 480,000 | 2026-10-19'],
  ['Pendo Tarimo personal revenue 480,000 / Not Tarimo. Mbilinyi', 'Truck owner: Pendo Mbilinyi'],
  // Of several, some wait until their time comes
  ['malipo ya bima 221 DVF, 790 DAW na 879 DTL, zote / 790 iache mpaka wiki ijayo', 'Jumla: TZS 905,000'],
  ['lipa weighbridge za August za 632 DFU, 693 DPT na 550 DMW / hold 550 for now', 'Jumla: TZS 140,000'],
  ['Lipa bima zote mbili za 744 DBK / ya August kwanza', 'mwezi 8 — | Jumla: TZS 480,000'],
  ['lipa bima ya 744 DBK yote / ya mwezi wa kumi tu, sio ya August', 'mwezi 10 — | Jumla: TZS 480,000'],
  ['lipa mizani za 103 DQC na 103 DNG / ya DNG kwanza', 'Jumla: TZS 60,000'],
  // What nobody has understood stands above the summary until it is spoken of again
  [
    'malipo ya bima 221 DVF, 790 DAW na 879 DTL, zote / ya 790 tutalipa mwezi ujao / ndio / tarehe 18',
    'Haijabadilishwa: "ya T 790 DAW tutalipa mwezi ujao" | 2026-10-18',
  ],
  // What was called wrong, and is still there, lets no summary come
  ['toa 200k petty cash dar, chai / sio ya Dar / subiri / tarehe 18 / ndio', 'Umesema "sio ya Dar", lakini sijui'],
  ['toa 200k petty cash dar, chai / sio ya Dar / tarehe 18 / Tunduma', 'Petty cash Tunduma | 2026-10-18'],
  ['service ya mwezi T 103 DQC 200k Iringa Roadside / ya gari la Zuhura', 'Sijachukua: "gari la Zuhura"'],
  // Of trucks with the same figures, the letters tell which
  ['Lipa weighbridge 103 DQC 70k / DNG sio DQC, hiyo ni 60k', 'T 103 DNG · Weighbridge subscription | TZS 60,000'],
  ['Lipa weighbridge 103 DQC 70k / DVF sio DQC / ndio', 'Haijabadilishwa | Truck: T 103 DQC'],
  // What stands behind a cancel is a request of its own
  ['lipa service 945 DUC 235k / acha hiyo. lipa service ya 506 DAK yote', 'imeghairiwa | Truck: T 506 DAK'],
  ['lipa service 945 DUC 235k / cancel. how much do we owe Iringa Roadside?', 'imeghairiwa | Iringa Roadside'],
  ['lipa weighbridge za August za 632 DFU, 693 DPT na 550 DMW / ndio lipa zote', '✓ Malipo ya monthly expenses 3'],
  // What is put right while its kind is asked for stays said, and a yes chooses none
  [
    'service T 617 DAR 280,000 iringa roadside / gari ilifanyiwa Morogoro Diesel Clinic, badilisha / Monthly expense',
    'Thibitisha monthly expense | Supplier: Morogoro Diesel Clinic',
  ],
  [
    'milioni moja fuel float dizeli ya dharura Chalinze / hapana ni milioni mbili / ndiyo / Cash withdraw',
    'Thibitisha cash withdraw | Kiasi: TZS 2,000,000',
  ],
  // Of several payments, one may be raised or lowered, too
  [
    'malipo ya bima 221 DVF, 790 DAW na 879 DTL, zote / 790 punguza 50k, bado wanabishana',
    'T 790 DAW · Truck insurance, mwezi 10 — TZS 405,000',
  ],
  ['malipo ya bima 221 DVF, 790 DAW na 879 DTL, zote / ya 790 iongeze 50k', 'Sijachukua: "50k"'],
  ['gps ya mwezi Ulinzi 45,000 kila gari T 402 DAB, T 381 DZB / 40,000 kila moja', 'T 402 DAB — TZS 40,000'],
  ['HL-0382 2m na HC-0346 1.5m, operations / punguza 500k kwenye HC-0346', 'Tanganyika Lake Traders — TZS 1,000,000'],
  // Where goods are denied, in whatever language, the note is meant; an account is none
  ['Agnes Maro 300k school fees / hospital sio ada', 'Maelezo: hospital'],
  ['toa 500k operations, diesel / ni petty dar sio hii ya mafuta', 'Petty cash Dar es Salaam | Maelezo: diesel'],
  ['toa 150k petty / dar. kutengeneza printer', 'Petty cash Dar es Salaam | Maelezo: kutengeneza printer'],
  ['topup Kibaha 1m operations / date weka 17', 'Tarehe: 2026-10-17'],
  ['Nyota HL-0383 yote harbo dollars / nusu tu kumbe', 'USD 2,100'],
  [
    'Baobab HL-0380 yote harbo dollars / ndio / asante. HL-0362 nayo nusu, account hiyo hiyo',
    'USD 1,850 | HARBO LOGISTICS dollars',
  ],
  ['Thomas Sabuni wa T 509 DUC personal exp, family support 500k', 'Thomas Sabuni 0700280633 | Maelezo: family'],
  // Another customer's payment takes neither the place nor the day of the one that waits
  [
    'HC-0361 kopa ridge wamelipa yote, operations tarehe 12 / mteja Mlima Steel amelipa HL-0382 3,900,000 operations',
    'Invoice: HC-0361 | Baada ya hii: "mteja Mlima Steel',
  ],
  ['twiga paid $6,800 HL-0347 harbo dollars / yes / thanks. balance ya hiyo acc?', 'Salio la benki'],
  // The word for the currency chooses among a company's accounts
  ['QIM dollars 1000 withdrawn juzi, visa za madereva', 'QIM TRANSPORT dollars | USD 1,000 | 2026-10-18'],
  ['Baobab wamelipa HL-0362 na HL-0349, weka kwenye operations dollars', 'HL-0362 | HARBO LOGISTICS dollars'],
  // Another truck joins the cost with what it costs, or is told why it doesn't
  [
    'monthly weighbridge T 619 DKW 60k mizani / na 783 dxa pia, 60k yake',
    'T 783 DXA — TZS 60,000 | Jumla: TZS 120,000',
  ],
  ['monthly weighbridge T 619 DKW 60k mizani / na 783 dxa pia, 70k yake', 'kiasi hicho ni cha lori hilo tu?'],
  ['monthly weighbridge T 619 DKW 60k mizani / na 783 dxa parking 30k', 'T 783 DXA: hiyo ni gharama nyingine'],
  ['lipa HC-0353 yote harbo operations / na parking ya 783 dxa 30k / ndio', 'Kiasi: TZS 1,350,000'],
  ['monthly parking 202 dmw 60k / mpaka clearing, tar 18', 'Tarehe: 2026-10-18 | Supplier: Mpaka Clearing Agents'],
  // What another supplier holds is no bank
  ['kibaha tyre wapewe 1.1m / toka balance ya qim, sio bank', 'Balance transfer | Kutoka: QIM\n | TZS 1,100,000'],
  ['toa 50k petty cash dar, maji / ndio / salio la mizani / umeweka?', 'Ndiyo, imerekodiwa: Cash · Petty cash Dar'],
  ['toa 50k petty cash dar, maji / ndio / kwa hiyo ni 50k au 100k?', 'Nimerekodi mara moja: Cash · Petty cash Dar'],
  // What a till has paid for a truck is a cost of hers, as it is in a file; a bank only hands out cash
  ['posho 60,000 T 315 DXS, petty cash dar', 'Imelipwa kutoka Petty cash Dar es Salaam: TZS 60,000'],
  ['toa 20k petty cash tdm T 504 DWS puncture', 'Imelipwa kutoka Petty cash Tunduma: TZS 20,000 | T 504 DWS'],
  ['toa 20k petty cash tdm, vocha', 'Thibitisha cash withdraw | Maelezo: vocha'],
  // So is the allowance of whoever drives her; of several who may be meant, the user is asked
  ['nimempa Omary Kessy posho 150,000 petty cash dar', 'T 742 DZG · Driver allowance · TZS 150,000'],
  ['nimempa Rashid posho 50,000 petty cash dar / wa T 491 DFG', 'T 491 DFG · Driver allowance · TZS 50,000'],
  ['nimempa Omary Kessy 150,000 petty cash dar', 'Thibitisha cash withdraw | Maelezo: Omary Kessy'],
  // People are known by their first names, and by whom they work for, and invoices by place and month
  [
    'gharama ya GPS ya mwezi gari analoendesha Magreth na gari la Juma Mwinyi 30k kila moja Ulinzi Escort',
    'T 636 DEX — TZS 30,000 | T 504 DWS — TZS 30,000',
  ],
  ['lipa bima ya gari la Rashid yote', 'ya lori gani'],
  ['Hassan Kileo wa Mkuki aongezewe milioni tatu kwenye funds, benki ni collections', 'Mkuki Energies Chalinze'],
  ['Safina wamelipa ile invoice ya Mwanza ya Septemba, yote, operations', 'Invoice: HC-0209 | Kiasi: TZS 3,900,000'],
  // "This" in a question is what waits
  ['Umoja Relief wamelipa HC-0375 yote, harbo dollars / hii ni ya 103 ipi, DNG au DQC?', 'lori T 103 DNG'],
  ['lipa bima ya 810 DVD / si tulishalipa hii?', ' · bado TZS 450,000 | Thibitisha?'],
  [
    'service ya mwezi 876 DPT 245,000 Iringa Roadside / gari hiyo ina gharama nyingine ya mwezi haijalipwa?',
    'Monthly expenses ambazo hazijalipwa — T 876 DPT: hakuna',
  ],
  [
    'Kopa Ridge QT-0240 USD 4,600 qim dollars / dola za QIM zilikuwa ngapi kabla ya hii?',
    'QIM TRANSPORT dollars: USD 57,539',
  ],
  // What only repeats the summary is a yes; one of several isn't all of them
  ['lipa weighbridge subscription ya T 381 DZB / poa. hiyo ya 381 ndio, lipa', '✓ Malipo yamefanikiwa'],
  ['lipa weighbridge ya T 381 DZB na T 617 DAR / ok hiyo ya 381, lipa', 'Sijaelewa: hiyo ya T 381 DZB'],
  // "Andika …" notes what is no money
  [
    'toa dola 1200 kutoka dola za HARBO safari ya Lubumbashi / andika pia risiti italetwa ijumaa',
    'Tarehe: 2026-10-20 | Maelezo: safari ya Lubumbashi, risiti italetwa ijumaa',
  ],
  [
    'weka 3.6m Bima Salama kutoka QIM collections / andika renewal T 504 DWS kwenye maelezo',
    'Maelezo: renewal T 504 DWS',
  ],
  ['toa 50k petty cash dar parking / andika imetoka operations', 'HARBO LOGISTICS operations | Maelezo: parking'],
  // What is said of one of several changes that one alone
  [
    'Kopa Ridge paid HL-0296 and QT-0294, both to operations / QT one goes to collections',
    'HARBO LOGISTICS operations\n• QT-0294 | QIM TRANSPORT collections\nJumla',
  ],
  [
    'Kopa Ridge paid HL-0296 and QT-0294, both to operations / the Kopa one goes to collections',
    'Hiyo ni invoice ipi?',
  ],
  // What the new message says wins over the order that it takes up
  [
    'hamisha 2.2m Fundi Truck Spares kwenda Kibaha Tyre / futa hiyo / hamisha 2.2m hiyohiyo ya Fundi iende Gurudumu',
    'Kutoka: Fundi Truck Spares | Kwenda: Gurudumu Tyres',
  ],
  // A yes by itself books what is shown, whatever is told of it or follows
  ['personal expense 180,000 ya Mariam Shayo, petty cash Dar, ada / yes ni matumizi yake binafsi', 'imehifadhiwa'],
  ['topup Gurudumu 500k kutoka fuel float / ndio, ni topup yao', 'imehifadhiwa'],
  [
    'topup Gurudumu 500k kutoka fuel float / ndio, na Kibaha Tyre 300k pia',
    'imehifadhiwa | Kwenda supplier: Kibaha Tyre',
  ],
  [
    'hamisha 500k Rusumo kwenda Gurudumu / ndio na 200000 kwa Kibaha / ndio',
    'Imefanikiwa | Kwenda: Gurudumu Tyres\nKiasi: TZS 500,000 | Inayofuata | Kwenda: Kibaha Tyre Centre\nKiasi: TZS 200,000',
  ],
  ['hamisha 2.2m Rusumo kwenda Kibaha Tyre / futa hiyo / same ila kwa Gurudumu 2m', 'Kwenda: Gurudumu Tyres'],
  ['toa 500k operations diesel / ndio / same 300k kwa Mizani Weighbridge topup', 'Sijachukua: "Mizani Weighbridge"'],
  ['lipa bima ya 221 DVF / ndio / asante. 879 DTL pia lipa insurance yake yote', 'Truck: T 879 DTL | Thibitisha?'],
  [
    'Kopa Ridge HC-0361 3.9m received ops account / yes / HC-0222 same, paid in full',
    'Invoice: HC-0222 | HARBO LOGISTICS operations | Thibitisha?',
  ],
  // A town is no till, and "isiwe" denies
  ['parking ya mwezi Tunduma 60,000 T 403 DGH, Mpaka Clearing', 'Supplier: Mpaka Clearing Agents\nMaelezo: Tunduma'],
  ['toa 500k petty cash dar, chai / itoke operations isiwe Dar', 'HARBO LOGISTICS operations'],
  ['bima ya mwezi 783 DXA 455,000 bima salama / kwani insurance yake inaexpire lini?', 'Hati za bima — T 783 DXA'],
  // As phones have it
  ['topup rusumo 4m harbo ops / cyo rusumo ni kasumbalesa', 'Kwenda supplier: Kasumbalesa Transit Desk'],
  ['umoja 1.35m HC-0353 qim coll / sry harbo ops', 'Benk: Benki ya Pwani · HARBO LOGISTICS operations'],
  ['toa 150k pc dar toner / cjui bado, ntacheck statement', 'Sawa, nasubiri.'],
  ['toa 150k pc dar toner / iko na sh ngapi hyo acc?', 'Salio la benki — Petty cash Dar es Salaam'],
  ['toa 60k pc dar ya maji, 50k pc tunduma ya luku', 'Petty cash Dar es Salaam | Baada ya hii: "toa 50k'],
  ['service mwz huu 938 dbq 220k morogoro diesel', 'Jina: Service contract'],
  ['Omary Pallangyo personal revenue 2m kiwanja / iliingia jana', 'Supplier: QIM | Tarehe: 2026-10-19'],
  // Right behind a payment, another one; below it, "the invoice" is its own
  [
    'Pwani Clearing HL-0376 paid in full jana, operations account / yes / HC-0282 too, same account',
    'Invoice: HC-0282 | HARBO LOGISTICS operations | Tarehe: 2026-10-19 | Thibitisha?',
  ],
  [
    'twiga HL-0359 2,450 dollars into harbo dollars / hold on, how much was the whole invoice?',
    'jumla USD 4,900 | Thibitisha?',
  ],
  [
    'toa 2m salio la Bima Salama peleka Iringa garage / kumbe wanaodai ni Morogoro Diesel, sio Iringa. badilisha',
    'Kwenda: Morogoro Diesel Clinic',
  ],
  ['salio la gurudumu? / hamishia 1.5m hapo kutoka Kibaha Tyre', 'Kutoka: Kibaha | Kwenda: Gurudumu'],
  ['salio la gurudumu? / hamisha 500k hapo kwenda Kibaha Tyre', 'Kutoka: Gurudumu | Kwenda: Kibaha'],
  ['parking ya mwezi T 728 DWS 60,000 mpaka clearing / na 619 DKW pia, elfu 60 kila moja', 'T 619 DKW — TZS 60,000'],
  // Right behind an owner's revenue, another one's, unless it says what was bought
  [
    'Mwajuma Shirima personal revenue 720k shop rent, QIM collections / yes / thx. na Salum Macha 500k, shop rent pia',
    'Personal revenue | QIM TRANSPORT collections | Salum Macha | TZS 500,000 | Maelezo: shop rent',
  ],
  [
    'Mwajuma Shirima personal revenue 720k shop rent, QIM collections / yes / na Salum Macha 500k, hospitali pia',
    'Personal expense | Salum Macha',
  ],
  ['toa 500k operations kodi ya ofisi / hapana, itawekwa operations', 'sijui iwe nini badala yake'],
  ['toa 500k operations kodi ya ofisi / thanks but 400k', 'Kiasi: TZS 400,000 | Maelezo: kodi ya ofisi'],
  // A note joins what the money is for, unless the reply says that it takes its place
  ['toa 500k operations kodi ya ofisi / weka maelezo ni ya miezi miwili', 'Maelezo: kodi ya ofisi, ya miezi miwili'],
  [
    'toa 500k operations kodi ya ofisi / iwe 600k, note: miezi miwili',
    'Kiasi: TZS 600,000 | Maelezo: kodi ya ofisi, miezi miwili',
  ],
  ['toa 500k operations kodi ya ofisi / hapana, maelezo ni usafi wa geti', 'Maelezo: usafi wa geti'],
  ['Ziwa Grain $1500 HC-0363 harbo dollars note: part one / add note: cheque 417', 'Maelezo: part one, cheque 417'],
  ['toa 500k operations kodi ya ofisi / blah blah / nimerudi. ndio', 'Thibitisha | Maelezo: kodi ya ofisi'],
  ['Esther Luhende binafsi 350k msaada / isiitwe msaada, andika msiba', 'Maelezo: msiba'],
  ["Rashid Swai personal revenue 2m harvest / wrong Swai, it's Ibrahim", 'Truck owner: Ibrahim Swai'],
  ['Ziwa Grain $1500 HC-0363 harbo dollars / QIM dollars actually', 'QIM TRANSPORT dollars | Thibitisha?'],
  [
    'monthly expense mpya: service 180,000 T 281 DWZ Kibaha Tyre Centre / jina liwe Wheel alignment / mwezi uwe 9',
    'Jina: Wheel alignment | Mwezi: 9',
  ],
  // "Both" are the one that is summed up and the one behind it
  [
    'Mwajuma Athumani binafsi school fees 1.9m / also Pendo Shirima hospital 420,000 / yes to both',
    'TZS 1,900,000 | TZS 420,000',
  ],
  // Whoever has it in the books already means no other day
  ['toa 150k petty cash dar, chakula cha wageni / nimeshaiweka jana nadhani', 'Sawa, nasubiri | Tarehe: 2026-10-20'],
  [
    'ongeza salio Mizani 5m kutoka operations / mara ya mwisho tuliwapa lini?',
    'Mizani Weighbridge Agents | 2026-10-02',
  ],
  ['lipa service 281 DWZ / nadhani ishalipwa cash, nitacheki', 'Sawa, nasubiri | T 281 DWZ'],
  // What points at the cost by its day leaves that of the payment
  ['lipa bima ya T 810 DVD / ndio, ndiyo hiyo ya tarehe 19', 'Malipo yamefanikiwa — TZS 450,000'],
  ['lipa service 281 DWZ / ok ndio ilipe yote', 'Malipo yamefanikiwa — TZS 260,000'],
  // Another truck's cost is owed for another month; the one that was named is never passed over
  ['lipia mizani yote T 321 DVG / ah ni T 329 DLR', 'Truck: T 329 DLR | Mwezi: 9 | Malipo: TZS 75,000'],
  ['lipia mizani ya oktoba T 321 DVG / ah ni T 329 DLR', 'mwezi 10 imeshalipwa. Inayodaiwa ni ya mwezi 9'],
  ['lipa weighbridge T 329 DLR / ya oktoba', 'mwezi 10 imeshalipwa. Inayodaiwa ni ya mwezi 9'],
  // What money is for opens no module
  ['rekodi topup 1m, office rent deposit', 'Sijarekodi kitu: sijui pesa hiyo ni ya aina gani'],
  ['rekodi withdrawal 1m, office rent deposit / HARBO operations', 'TZS 1,000,000 | Maelezo: office rent deposit'],
  [
    'toa laki nane operations kununua kiti / viti ni viwili kwa hiyo jumla milioni moja na laki sita',
    'Kiasi: TZS 1,600,000 | Maelezo: kununua kiti',
  ],
  [
    'weka 1.4m kwa Fundi Spares toka operations / isiguse benki, ni refund yao tu',
    'Thibitisha kuongeza salio | Fundi Truck Spares | Maelezo: refund yao',
  ],
  // A truck's cost that says all of its own takes the place of what waits
  [
    'weka 3m kwa Kibaha kutoka operations / posho 100,000 T 938 DBQ leo, petty cash Tunduma',
    'Petty cash Tunduma: TZS 100,000 | (Draft ya supplier topup imeghairiwa',
  ],
  ['add 750k to Fundi Truck Spares from operations / no bank on this one', 'Thibitisha kuongeza salio | Fundi Truck'],
  // Another owner with an amount of his own takes nobody's place, and is of the same kind
  [
    'personal revenue Mwajuma Shirima 780,000 shop rent / na Charles Sabuni 520,000, same thing',
    'Truck owner: Mwajuma Shirima | Kiasi: TZS 780,000 | Baada ya hii: "na Charles Sabuni 520,000',
  ],
  [
    'personal revenue Mwajuma Shirima 780,000 shop rent / na Charles Sabuni 520,000, shop rent / ndio',
    'Thibitisha Personal revenue | Charles Sabuni | TZS 520,000 | Maelezo: shop rent',
  ],
  // What stands behind a cancel
  [
    'topup kibaha tyre 4m qim collections / cancel. badala yake gurudumu 2m, collections ileile',
    'imeghairiwa | QIM TRANSPORT collections | Gurudumu Tyres | TZS 2,000,000',
  ],
  ['personal expense Pendo Shirima 650k hospital / QIM ina salio gani? / basi futa hiyo ya Pendo', 'imeghairiwa'],
  ['personal expense Pendo Shirima 650k hospital / basi futa hiyo ya Agnes', 'bado inasubiri'],
  [
    'lipa weighbridge 617 DAR na 904 DSY / 329 DLR nayo inadaiwa? / iongeze hiyo pia, yote',
    'T 617 DAR | T 904 DSY | T 329 DLR | Jumla: TZS 210,000',
  ],
  ['cash $1,200 qim dollars, safari ya Lusaka / andika amepokea Neema', 'Maelezo: safari ya Lusaka, amepokea Neema'],
  // What the truck of a cost has cost before, and what the customer of an invoice owes besides
  ['lipa bima ya 636 DEX / weighbridge yake imeshalipwa?', 'Weighbridge subscription | bado TZS 85,000'],
  ['bima mpya T 113 DPH 480,000 Bima Salama / ya mwezi huu ilishawekwa?', 'T 113 DPH · mwezi huu: hakuna'],
  ['bima mpya 671 DXT 485k Bima Salama / gari hii ilikatiwa bima lini mara ya mwisho?', '2026-09-29 · Truck insurance'],
  ['umoja wamelipa 1.35m HC-0353 operations / wanadaiwa invoice gani nyingine?', 'HL-0200 | HC-0353 hapo juu'],
  // "Same purpose" brings the note of the order before
  [
    'withdraw 2,000 usd qim dollars, comesa permits / yes / thanks / another 500 usd, same account, same purpose',
    'Kiasi: USD 500 | Maelezo: comesa permits',
  ],
  ['toa 200k petty cash dar, maji / ndio / nyingine 50k, akaunti hiyo hiyo', 'Petty cash Dar es Salaam | TZS 50,000'],
  // Whoever is told to wait names no day, and what hasn't come leaves nothing out
  ['toa 5m collections posho / nimeambiwa tusubiri hadi kesho', 'Sawa, nasubiri | Tarehe: 2026-10-20'],
  ['toa 5m collections posho / ndio nimeiona ila usirekodi bado, swift haijafika', 'Sawa, nasubiri'],
  // Several that were told are paid together, or the one of a month
  ['T 355 DNJ inadaiwa weighbridge gani? / lipa zote mbili', 'mwezi 10 | mwezi 8 | Jumla: TZS 135,000'],
  ['T 952 DZX inadaiwa weighbridge gani? / lipa ya Septemba', 'Mwezi: 9 | Malipo: TZS 95,000'],
  ['lipa weighbridge ya 952 DZX ya Septemba, ya Oktoba iache', 'Truck: T 952 DZX | Mwezi: 9 | Malipo: TZS 95,000'],
  // A truck's cost is paid in a town, and goes into nobody's funds there; each of several is booked
  ['Lipa parking ya T 938 DBQ Kasumbalesa 150,000 kutoka petty cash Tunduma', 'T 938 DBQ · Parking · TZS 150,000'],
  ['lipa tozo ya daraja 15,000 kwa T 938 DBQ Morogoro petty cash dar', 'T 938 DBQ · Road toll · TZS 15,000'],
  [
    'lipa parking T 938 DBQ Kasumbalesa 40,000 na escort 50,000 petty cash Tunduma / ndio',
    'Escort T 938 DBQ | TZS 50,000',
  ],
  [
    'gari T 938 DBQ imelala Kasumbalesa siku tatu, parking ni 30,000 kwa siku, lipa kwa petty cash Tunduma',
    'T 938 DBQ · Parking · TZS 90,000',
  ],
  ['jana T 938 DBQ iliharibika, fundi akachukua 80,000 toka petty cash dar', '2026-10-19 · T 938 DBQ · Repair'],
  // A litre costs so much; cash on the road fills nobody's funds
  ['mafuta T 938 DBQ lita 100 kwa 3,050 petty cash tunduma', 'T 938 DBQ · 100L · TZS 305,000'],
  ['mpe Gurudumu 200,000 ya tairi T 938 DBQ petty cash dar', 'Supplier: Gurudumu Tyres | T 938 DBQ · Tyres'],
  ['toa laki 2 petty cash dar nimpe Saidi Mbwana aende Tunduma', 'Thibitisha cash withdraw | Saidi Mbwana'],
  [
    'nimeongea na Mkuki Chalinze wanasema deni limefika 4m, wape 3m kwanza kutoka harbo operations',
    'Kwenda supplier: Mkuki Energies Chalinze | TZS 3,000,000',
  ],
  ['nimekosea, ile 300k ya petty cash dar niliyotoa jana ilikuwa 200k', 'Sijabadilisha kitu'],
  // Two who get as much are two, and a few dollars are money
  ['posho Hamisi Minja 100k, Omary Ngowi 100k, petty cash tunduma', 'Sijarekodi kitu'],
  ['toa usd 50 harbo dollars ya visa ya dereva', 'Kiasi: USD 50 | Maelezo: visa ya dereva'],
  // What somebody says that he has said is what it shall be
  ['topup kibaha tyre 500k operations / sikusema 500k, nimesema 600k', 'Kiasi: TZS 600,000'],
  ['topup kibaha tyre 400k operations / nilisema 400k? ni 450', 'Kiasi: TZS 450,000'],
  // The same payment once more
  [
    'umoja wamelipa 500k HC-0353 operations / ndio / umoja wamelipa 500k HC-0353 operations',
    'Angalia: vitabu tayari vina malipo kama haya',
  ],
  // A town alone is a supplier or a till: the one of which was spoken, or the user is asked
  ['salio la petty cash Tunduma? / Ongeza laki tano kwenye ya Tunduma kutoka operations', 'kwenye Cash Transfers'],
  ['ongeza laki tano kwenye ya Tunduma kutoka operations', 'ipi: Nuru Petroleum Tunduma, au Petty cash Tunduma?'],
  // Whoever sells what a truck has got is owed for it, and gets no money put in
  [
    'Weka diesel T 938 DBQ lita 300 @3100 Mkuki Makambako, jana',
    'Supplier: Mkuki Energies Makambako | Haijalipwa | 2026-10-19 · T 938 DBQ · 300L · TZS 930,000',
  ],
  ['Weka 2m Mkuki Makambako ya diesel T 938 DBQ', 'Kutoka benk gani?'],
  ['tunduma petty cash -70,000 stationery', 'Petty cash Tunduma | Kiasi: TZS 70,000 | Maelezo: stationery'],
];

test.each(TALKS)('%s', async (said, summary) => {
  const talk = startTalk('Accountant');
  let message = '';
  for (const words of said.split(' / ')) ({ message } = await talk.says(words));
  expect(summary.split(' | ').filter((text) => !message.includes(text))).toEqual([]);
});

test('a draft that waits behind an answer comes back with a tap, and is booked by the next', async () => {
  const talk = startTalk('Accountant');
  await talk.says('weka 3m kwa Kibaha kutoka operations');
  const { suggestions } = await talk.says('salio lao ni ngapi?');
  expect(suggestions?.[0]).toBe('ndio');
  await talk.says('ndio');
  expect(talk.side.bookings).toEqual([]);
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(1);
});
