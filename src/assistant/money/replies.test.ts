import { startTalk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
});

/** Replies to a summary of TZS 500,000 from SELCOM to PUMA, today. These book it. */
const BOOKS = [
  ...['ndiyo', 'Ndiyo!', 'yes', 'okay', 'ok', 'sawa sawa', 'thibitisha', 'confirm', 'confirmed', 'proceed', 'endelea'],
  ...['do it', 'fanya', 'ndio asante', 'ndio tafadhali', 'yes please', 'ndio, fanya hivyo', 'sawa, tuma', 'ndio.'],
  ...['Ndiyo, nashukuru', "that's correct", 'ndio kama ilivyo'],
  ...['sawa kabisa', 'haina shida', 'ndio lipa hiyo', 'ndioo', 'ndyo', 'haya kakubali, ndio'],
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
    // With a reason
    'he said no, drop it',
    'futa hiyo, wametumia hela yao wenyewe',
    'mmh hapana, tuache mpaka ijumaa',
    'kumbe walishalipwa jana, basi',
  ],
];
const WAITS = [
  ...['bosi hajakubali', 'the other way round? no, it is right'],
  ...['subiri', 'ngoja kidogo', 'bado kidogo', 'wait', 'hold on please', 'baadaye', 'ok, one moment', 'ok not now'],
  ...[
    'leave out the 7,000',
    'ondoa ile 7,000',
    'okay wait a minute',
    'sawa ngoja',
    'sawa lakini sio sasa',
    'sawa, baadaye',
    'ndio lakini subiri',
  ],
  ...['ndio lakini sina uhakika', 'sawa nipe dakika mbili'],
  ...['ndio, nikimaliza kuongea na bosi', 'yes, but not today', 'yes, in an hour', 'ok, nani ameomba?'],
  ...['ngoja nicheki salio', 'ngoja niulize bosi', 'sijui', 'labda', 'badilisha'],
  ...['sawa kesho', 'ndio malizia', 'ndio na 200000 kwa Kibaha', 'yes puma ina salio gani', 'kibaha'],
  ...[
    'ongeza laki moja',
    'punguza elfu hamsini',
    'toa elfu hamsini',
    'ndio mafuta ya T 103 DQC',
    'ndio usitume yote',
    'ndio tatu',
  ],
];
/** Replies that something is wrong, without saying what. After them, no yes books the old summary. */
const CORRECTS = ['nimekosea', 'kuna kosa', 'sio sawa', 'sio PUMA', 'hapana, ile nyingine'];
const CHANGES: Readonly<Record<string, readonly string[]>> = {
  'amount 650000': ['650000'],
  'amount 800000': ['laki nane', 'ndio laki nane', 'sio laki tano ni laki nane', 'nimekosea, ni laki nane'],
  'amount 450000': ['kiasi 450000', 'ndio, lakini 450000', '450', 'bosi amesema 450'],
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
    // With a reason
    'from Fundi Truck Spares ': ['tumia Fundi', 'SELCOM haitoshi wiki hii, chukua Fundi Truck Spares'],
    'to Kibaha Tyre Centre ': ['PUMA wamelipwa tayari. Peleka kwa Kibaha', 'nimekosea, anayepokea ni Kibaha'],
    'amount 380000': ['dah kumbe wapo wachache, iwe 380 elfu', 'bei imepanda, 380k'],
    'amount 260000': ['karibu nusu tu, 260000'],
  },
  'description mafuta ya wiki': ['maelezo mafuta ya wiki', 'maelezo mafuta ya wiki, asante sana'],
};
const ORDERED = { from: 'SELCOM', to: 'PUMA', amount: '500000', date: '2026-10-20', description: 'Via Assistant' };

const ROWS: readonly (readonly [does: string, reply: string])[] = [
  ...BOOKS.map((reply) => ['books', reply] as const),
  ...CANCELS.map((reply) => ['cancels', reply] as const),
  ...WAITS.map((reply) => ['waits', reply] as const),
  ...CORRECTS.map((reply) => ['corrects', reply] as const),
  ...Object.entries(CHANGES).flatMap(([change, replies]) => replies.map((reply) => [change, reply] as const)),
];

test('a yes books what the reply above it has summed up, and any other reply books nothing', async () => {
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
  for (const [does, reply] of ROWS) {
    await talk.says('hamisha 500000 kutoka SELCOM kwenda PUMA');
    await talk.says(reply);
    const atOnce = booked().length;
    // After a "wait", the first yes only shows the summary again.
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
});

/** The user's messages, and parts of the last answer. */
const TALKS: readonly (readonly [talk: string, summary: string])[] = [
  [
    'toa 35,000 petty cash dar / hapana 53,000, nimegeuza namba, za courier DHL',
    'Kiasi: TZS 53,000 | Maelezo: courier DHL',
  ],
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
  ['bima ya mwezi T 636 DEX 470000 / Bima Salama', 'Jina: bima | Supplier: Bima Salama Insurance'],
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
  ['toa 90000 petty cash dar / kiasi ni 95 sio 90', 'Kiasi: TZS 95,000'],
  ['topup Gurudumu 2m operations / ya fuel', 'operations | Kwenda supplier: Gurudumu Tyres | Maelezo: fuel'],
  ['toa 400000 petty cash dar / make that 350 and date it yesterday', 'Kiasi: TZS 350,000 | Tarehe: 2026-10-19'],
  // Trucks that are left out, and trucks that are only named
  ['bima ya mwezi T 744 DBK na T 748 DUG 900000 jumla / T 744 DBK iache, imeshalipiwa', 'T 744 DBK imeondolewa'],
  ['bima ya mwezi T 744 DBK na T 748 DUG 900000 jumla / T 744 DBK itoke', 'T 744 DBK imeondolewa'],
  [
    'gps ya mwezi magari ya HARBO LOGISTICS 750000 jumla / T 810 DVD na T 402 DAB',
    'unataka kuondoa, au kubaki na haya tu?',
  ],
  [
    'bima ya mwezi T 744 DBK, T 748 DUG na T 810 DVD 900000 jumla / toa na T 744 DBK pia, haina dereva',
    '(2 trucks — split)',
  ],
  // A further truck joins the cost. A new total is for all trucks.
  [
    'bima ya mwezi T 113 DPH 470,000 bima salama / na T 133 DPA ingia humo, jumla 940,000 / na T 514 DFL pia, jumla sasa 1,410,000',
    '(3 trucks — split) | T 113 DPH — TZS 470,000 | T 514 DFL — TZS 470,000',
  ],
  [
    'gps ya mwezi T 113 DPH 45,000 ulinzi / add T 133 DPA as well, 80,000 for both',
    'T 113 DPH — TZS 40,000 | T 133 DPA — TZS 40,000',
  ],
  ['gps ya mwezi T 113 DPH 45,000 ulinzi / na T 133 DPA 50,000', 'kiasi hicho ni cha lori hilo tu?'],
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
  // Only the owner's trucks that are registered under one company
  [
    'bima ya mwezi Bima Salama 1,380,000 kwa magari ya Mariam Shayo yaliyo chini ya QIM TRANSPORT, isipokuwa T 514 DFL. Wagawane sawa',
    'QIM TRANSPORT (3 trucks — split) | T 676 DLG — TZS 460,000',
  ],
  // The supplier whose funds are sent
  ['ongeza salio la Gurudumu Tyres 700000 kutoka operations', 'supplier topup | Gurudumu Tyres'],
  ['Peleka salio la Mizani 1.1m kwa Iringa', 'Kutoka: Mizani | Kwenda: Iringa'],
  ['Tuma 2m za Rusumo kwa Ulinzi', 'Kutoka: Rusumo | Kwenda: Ulinzi'],
  // Several invoices
  [
    'kopa ridge hc-0361 na hc-0287 zimelipwa full, HARBO LOGISTICS operations / hc-0287 iache kwanza, hela haijaonekana / ndio',
    'HC-0361 | ✓ Malipo ya pamoja yamekamilika',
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
    'mlima steel wamelipa HL-0337 na HL-0382. ya dola iende harbo dollars, ya shilingi operations',
    'HL-0337 | Benk: Benki ya Pwani · HARBO LOGISTICS dollars',
  ],
  [
    'mlima steel wamelipa HL-0337 na HL-0382. ya dola iende harbo dollars, ya shilingi operations / ndio',
    'HL-0382 | Benk: Benki ya Pwani · HARBO LOGISTICS operations',
  ],
  // A further order waits until the open one is booked.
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
    'toa 25000 petty cash dar ya vocha / ndio. na nyingine 10,000 ya maji / ndio',
    'Petty cash Dar es Salaam | TZS 10,000 | Maelezo: maji',
  ],
  ['Kopa wamelipa QT-0378 na HC-0361 collections / QT-0378 peke yake kwa leo', 'HC-0361: haitalipwa sasa'],
  // Replies that say which field is right or wrong, before the new value
  ['topup Ulinzi 1m kutoka collections / yes, only the supplier is wrong: Mizani', 'Mizani Weighbridge Agents'],
  ['toa 45000 petty cash Tunduma chakula / kiasi sahihi akaunti sahihi lakini ilikuwa juzi', 'Tarehe: 2026-10-18'],
  ['toa 200000 petty cash Tunduma / tumia akaunti ya Dar, Tunduma hakuna hela', 'Petty cash Dar es Salaam'],
  ['toa 600000 fuel float / can you date it 17 October?', 'Tarehe: 2026-10-17'],
  // A wrong amount can be corrected while we ask for something else.
  [
    'tengeneza invoice ya T 977 DCF 3900000 harbo carriers / sio 3900000 ni 3700000 / HC-0951',
    'Namba: HC-0951 | Kiasi: TZS 3,700,000',
  ],
  // A closed account is refused, and no similar one is used instead.
  ['topup Gurudumu 2m kutoka harbo carriers ziwa', 'HARBO CARRIERS (closed) imefungwa'],
  ['ongeza salio Gurudumu 1m kutoka HARBO CARRIERS', 'HARBO CARRIERS (closed) imefungwa'],
  // Two amounts that add up to a third
  ['Esther Swai amechukua 250,000 matibabu / aliongezewa 50,000, jumla ni 300,000', 'Kiasi: TZS 300,000'],
  // These costs are paid from the supplier's funds. If the user names an account, the answer says so.
  ['lipa bima ya T 504 DWS kutoka petty cash dar', 'Truck insurance | hayatoki Cash · Petty cash Dar es Salaam'],
  [
    'lipa bima ya T 504 DWS / kutoka operations',
    'Truck insurance | hayatoki Benki ya Pwani · HARBO LOGISTICS operations',
  ],
  // Words such as "the same owner" stand for a name from before.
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
    'QT-0373 | ✓ Malipo ya pamoja yamekamilika',
  ],
  // Additional orders are booked after the open one.
  [
    'Baobab wametuma dola 2,100 za QT-0377 QIM dollars / ongeza na HC-0379 yao, nayo imelipwa yote, dola 4,600, akaunti hiyo hiyo / ndio',
    'Malipo yamerekodiwa | HC-0379 | USD 4,600',
  ],
  [
    'toa 75000 petty cash dar ya sabuni / na pia toa 40000 petty cash tunduma ya maji / ndio',
    '75,000 | Petty cash Tunduma | Kiasi: TZS 40,000 | Maelezo: maji',
  ],
  ['toa 150000 petty cash dar ya dawa / na pia 50,000 ya nauli / ndio', '150,000 | Kiasi: TZS 50,000 | Maelezo: nauli'],
  // The summary warns about duplicates.
  [
    'umoja wamelipa 500k HC-0353 operations / ndio / umoja wamelipa 500k HC-0353 operations',
    'tayari kuna rekodi yenye akaunti | TZS 500,000',
  ],
  ['toa 150000 petty cash dar ya dawa / ndio / toa 150000 petty cash dar', 'tayari kuna rekodi yenye akaunti'],
  ['topup kibaha 1m operations / ndio / topup kibaha 1m operations', 'tayari kuna rekodi yenye akaunti'],
  // The same order for somebody else
  [
    'matumizi ya Kassim Mfinanga 130000 dawa / ndio / mapato ya mmiliki huyo huyo, 500,000, mauzo ya betri',
    'Personal revenue | Kassim Mfinanga | Maelezo: mauzo ya betri',
  ],
  ['topup kibaha 1m operations / ndio / gurudumu pia', 'Gurudumu Tyres | Kiasi: TZS 1,000,000'],
  ['topup kibaha 1m operations / ndio / hiyo hiyo kwa fundi lakini 800k', 'Fundi Truck Spares | Kiasi: TZS 800,000'],
  // Orders in several messages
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
  // Questions in between
  ['weka 3m kwa Kibaha kutoka operations / salio lao ni ngapi?', 'Salio la Kibaha Tyre Centre: TZS 4,000,000'],
  ['toa 200000 petty cash dar / hiyo akaunti ina kiasi gani?', 'Petty cash Dar es Salaam: TZS 1,540,000'],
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
