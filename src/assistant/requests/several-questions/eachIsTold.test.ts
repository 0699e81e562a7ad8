import { createSide } from '../../../../review-service/side';
import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

/** Questions write nothing, so all are asked of the same books. */
const books = createSide('live');

test.each<readonly [turns: readonly string[], told: readonly RegExp[]]>([
  // Each of several who are named, or were named one by one
  [['magari mangapi yako Ndola na mangapi Lubumbashi'], [/^• Ndola: \d/m, /^• Lubumbashi: \d/m]],
  [['lori zilizoko Arusha au Ndola'], [/^• Arusha: hakuna$/m, /· Ndola \(/]],
  [['safari za kurudi zilizofika Chalinze au Dar'], [/· Chalinze · /, /· Dar es Salaam \(/]],
  [
    ['bei ya diesel kwa lita Tunduma na Makambako ipi nafuu'],
    [/^• Nuru .*: wastani/m, /^• Mkuki .*: wastani/m, /Tofauti/],
  ],
  [
    ['how many trips has QIM done this month', 'and Carriers', 'ipi inaongoza kwa mapato kati ya hizo kampuni'],
    [/^• QIM TRANSPORT: .*TZS/m, /^• HARBO CARRIERS: .*TZS/m],
  ],
  [
    ['wastani wa gharama ya trip ya Ndola', 'na Lilongwe', 'toa mafuta, nataka za hizo route mbili'],
    [/bila za Diesel — Ndola, wastani/, /bila za Diesel — Lilongwe, wastani/],
  ],
  // Each of two times, also by group and for something else
  [['compare trips November and December by company'], [/^• QIM TRANSPORT: \d+ → \d+/m]],
  [['compare diesel November and December', 'break it down by supplier'], [/^• Nuru Petroleum Isaka: TZS \S+ → TZS/m]],
  [
    ['trips started this week vs last week', 'same for the amount invoiced'],
    [/^Invoice:\n• wiki iliyopita: .*\n• wiki hii/],
  ],
  [
    ['mwezi huu tumeingiza ngapi na tumetumia ngapi', 'linganisha na mwezi uliopita'],
    [/^Malipo yaliyopokelewa:\n• mwezi uliopita/, /^Gharama:\n• mwezi uliopita/m],
  ],
  // Each question of a message that asks of different lists
  [
    ['tairi ngapi zimebaki store', 'brake pads je, na mara ya mwisho tuliagiza lini'],
    [/^Stock — Brake/, /^Order — Brake/m],
  ],
  [
    ['T103 DNG iko wapi', 'mzigo ni wa nani na invoice ishatoka?'],
    [/^Safari .*mteja Umoja Relief/, /^Invoice — T103 DNG/m],
  ],
  [['tairi za 315 na brake pads zimebaki ngapi store'], [/^Stock ya matairi — "315": zimebaki 5/, /^Stock — Brake/m]],
  // What was asked of each row: phone numbers, places and names
  [['wateja wanaodaiwa zaidi ya milioni 80 pamoja na namba zao za simu'], [/^• Kopa Ridge Mining: .* · simu 07\d+/m]],
  [
    ['Mariam Shayo ana gari ngapi', 'zipi ziko safarini leo', 'hizo zingine zimesimama wapi'],
    [/^• T \d.*ipo Mwanza$/m],
  ],
  [['nani wamelipa jana na leo'], [/^jana:\n• \D+: (?:TZS|USD)/m, /^leo:\n• \D+: (?:TZS|USD)/m]],
  // Why it is so, no record says
  [
    ['kati ya T 810 DVD na T 816 DQV ipi imekula mafuta mengi december', 'kwanini tofauti ni kubwa hivyo'],
    [/rekodi hazisemi/],
  ],
  [['T 476 DMU iko wapi na kwa nini haina safari'], [/^Lori T 476 DMU/, /rekodi hazisemi\.$/]],
  [['nani ameomba advance na kwa nini'], [/^(?!.*hazisemi).* · A funeral at home · /s]],
  // What would be done otherwise is no part of the question
  [
    [
      ...['tunadaiwa ngapi na nuru petroleum tunduma', 'na ile ya isaka'],
      'tukitaka kuwalipa wote wawili leo account ya harbo operations ina hela ya kutosha au tutapungukiwa',
    ],
    [/^Haitoshi/, /deni la Nuru Petroleum Tunduma na Nuru Petroleum Isaka/],
  ],
  // A file has the table that was told
  [['compare diesel November and December', 'break it down by supplier', 'weka kwenye excel pls'], [/^✓ 4 mstari/]],
  // Each measure, and both ends
  [
    ['harbo carriers na QIM mwezi huu nani kafanya safari nyingi, na mapato yao yakoje'],
    [/^• HARBO CARRIERS: .*lori \d/m, /^• QIM TRANSPORT: TZS/m],
  ],
  [
    ['which of our companies had the most trips in November, and their income'],
    [/^• HARBO LOGISTICS: .*lori \d/m, /^• HARBO LOGISTICS: TZS/m],
  ],
  [['how was November, income against expenses'], [/^Faida — November 2026: .*\n• Mapato .*\n• Gharama/]],
  [
    ['latra zilizoisha', 'na zinazoisha kabla ya tarehe 15 januari 2027'],
    [/^• .* iliisha /m, /^• .* inaisha /m],
  ],
  [['gharama za T 748 DUG mwezi uliopita', 'kwa aina'], [/^• Diesel: TZS \d/m]],
  [['magari ya Mariam Shayo yameingiza ngapi mwezi huu', 'ukitoa gharama inabaki ngapi'], [/^Faida — Mariam Shayo/]],
  [['expenses of this month, total and how much is not paid'], [/^Gharama — mwezi huu: .*\n• Imelipwa: .* · bado: /]],
  [['top 3 customers by invoices this month and the bottom 3'], [/kubwa zaidi:/, /ndogo zaidi:/]],
  [['spare parts za mwezi huu', 'nani alizirekodi na kwa supplier gani'], [/aliandika \S+.*Fundi Truck Spares/s]],
  // What each row shall tell, whom it was asked for, and which kind is ranked
  [
    ['tyres bought this month with truck no, date and supplier, so that I can match them with the statement'],
    [/^ ?• \d{4}-\d\d-\d\d · T \d{3} [A-Z]{3} · .*Gurudumu Tyres/m],
  ],
  [['magari yaliyopo Kasumbalesa na mteja wa kila moja'], [/^• T \d{3} [A-Z]{3} · Jengo Cement Works/m]],
  [['posho za madereva wiki hii pamoja na majina yao'], [/Driver allowance · .* · dereva \S+ \S+$/m]],
  [['posho za madereva jana', 'nani na nani walipewa'], [/: madereva \d\n• \S+ \S+: TZS/]],
  [
    ['which truck earned the most this month, and which one cost us the most', 'top 10 for both'],
    [/^Invoice — .*kubwa/, /^Gharama — .*kubwa/m],
  ],
  // Of which parts a debt is made up
  [['Gurudumu tunadaiwa ngapi', 'hiyo ni orders tu au na expenses za magari pia'], [/^Zote:\n• Order .*\n• Expenses/]],
  // What is yet to happen, no record tells
  [['which trucks are coming back to Dar now, nataka kujua yard itapokea ngapi wiki hii'], [/^Safari .*za kurudi/]],
  // What it was for is told of each row, and asks for nothing else
  [['salio la petty cash tunduma', 'jana zimetoka ngapi hapo na kwa kazi gani'], [/^Miamala iliyotoka(?:.*\n•)+.*$/]],
  [['posho za madereva za jana', 'nani kapata kubwa'], [/kubwa zaidi:\n• .*dereva \S+ \S+$/m]],
  [['nani wamemaliza safari tangu jumatatu'], [/· dereva \S+ \S+$/m]],
  [['repairs this month how much', 'which truck is on top'], [/kubwa zaidi:\n• .*T \d{3} [A-Z]{3}/]],
  [
    ['how is this month so far, trips, sales and costs'],
    [/Mapato \(invoice\)/, /Gharama za safari/, /^Safari — .*: \d/m],
  ],
  [
    ['weekly share ya owners imetoka leo?', 'ilitoka account gani', 'na ya jumatatu ilikuwa ngapi'],
    [/^Miamala iliyotoka, ya wamiliki/],
  ],
  // Each row, with what shall stand beside it, by kind or in order, and no sums of others
  [
    ['list ya trip zote za T 355 DNJ za Desemba pamoja na mteja wa kila trip na namba ya invoice kama imetoka'],
    [/^• Umoja Relief Logistics · .* · invoice HL-0267$/m],
  ],
  [
    ['matumizi ya petty cash zote mbili wiki hii, kila moja na gari yake'],
    [/^• 2026-\d\d-\d\d · .* · T \d{3} [A-Z]{3} · /m],
  ],
  [
    ['nipe gharama za trip 1247, diesel, allowance, border kila moja peke yake halafu na jumla chini'],
    [/^Gharama .*: 6 · /, /^• Diesel: TZS/m, /^• Border clearance: TZS/m],
  ],
  [
    ['December expenses we have not paid yet with truck and amount, sorted by supplier'],
    [/^.*\n• .* · Fundi Truck Spares · /],
  ],
  // Who asked for it, and what waits by now, whenever it was asked for
  [['madereva waliomba advance mwezi huu ni nani na kila mmoja kiasi gani'], [/: 2 · TZS 400,000/, /^• Juma Mwinyi/m]],
  [
    ['what is waiting for approval today'],
    [/^[^\n]*: 28 · TZS.*\n• 2026/, /^Maombi ya diesel ambayo hayajaidhinishwa: 3$/m, /^Maombi ya likizo .*: 9$/m],
  ],
  [['requests za driver zinazosubiri leo'], [/^Maombi ya malipo .*ya madereva: 14 /, /^Maombi ya diesel .*: 3$/m]],
  [['wamiliki gani wameomba hela na bado hawajalipwa', 'ya abdallah athumani ni ya nini'], [/Hospital bill, Roof/]],
  [['which trucks have been standing more than 5 days without a trip'], [/: 11\n/, /siku 11$/m]],
  [['hali ya magari ya Mlima Steel'], [/^Safari zilizo wazi — Mlima Steel & Pipes: 2 /]],
  // All that is theirs, or the same of another trip
  [['order ya tarpaulin ya Kibaha Tyre Centre tumelipa?', 'nipe orders zao zote za mwaka huu'], [/mwaka huu: 10 /]],
  [['posho ya Jackson Mbilinyi safari hii ngapi', 'na safari yake iliyopita'], [/safari iliyopita.*TZS 345,000/]],
  // Invoices know of no drivers' overstays, trips of no roads, and costs of no prices of today
  [['is the road at mikumi open today? nasikia magari yamesimama'], [/^Sijapata/]],
  [['diesel sheli za mbeya leo ni bei gani'], [/^Sijapata/]],
  [['overstay za madereva ambazo zimekuwa approved ila hazijalipwa zipo ngapi na jumla yake ni ngapi'], [/^Sijapata/]],
])('%j tells each of them', async (turns, told) => {
  const talk = startTalk('CEO', books);
  let message = '';
  for (const words of turns) ({ message } = await talk.says(words));
  for (const each of told) expect(message).toMatch(each);
});
