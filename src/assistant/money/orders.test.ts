import { startTalk, type Talk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
});

/** What is said, with " / " between the messages, and what the next yes books; empty where it books nothing. */
const TALKS: readonly (readonly [string, string])[] = [
  // "Mapato yake binafsi" is one word for it, "19 Oct" a day and no month, and work is what the money is for.
  [
    'Agnes Maro kapata 300k mauzo ya mahindi, mapato yake binafsi, imeingia nmb',
    'personal-revenues Agnes Maro 300,000 NMB "mauzo ya mahindi"',
  ],
  [
    'service 514 DFL - Morogoro Diesel - 240,000 - 19 Oct',
    'monthly-expenses 240,000 Morogoro Diesel Clinic T 514 DFL "Service contract"',
  ],
  ['toa 85,000 nmb kurekebisha geti', 'cash-withdraw NMB 85,000 "kurekebisha geti"'],
  // Each word that says something is noted with its phrase.
  ['withdraw 3m nmb, registration ya trailer mpya', 'cash-withdraw NMB 3,000,000 "registration ya trailer mpya"'],
  ['toa 150k nmb mahari ya kaka yake', 'cash-withdraw NMB 150,000 "mahari ya kaka yake"'],
  ['record a withdrawal 900k from nmb purpose is hiring a pump', 'cash-withdraw NMB 900,000 "hiring a pump"'],
  [
    'mapato binafsi Agnes Maro mahindi ameuza 2,750,000 nmb',
    'personal-revenues Agnes Maro 2,750,000 NMB "mahindi ameuza"',
  ],
  [
    'Agnes Maro ametibiwa Aga Khan 900k kutoka nmb, iandikwe kwake kama personal expense',
    'personal-expenses Agnes Maro 900,000 NMB "ametibiwa Aga Khan"',
  ],
  // What answers a question completes the order that it asks about, with all that is said besides.
  ['Gurudumu waongezee funds / 2m, itoke nmb', 'supplier-topups NMB Gurudumu 2,000,000'],
  ['Gurudumu waongezee funds / Kibaha 2m kutoka nmb', 'supplier-topups NMB Kibaha Tyre Centre 2,000,000'],
  ['withdraw 500k cash / nmb, generator ya yard', 'cash-withdraw NMB 500,000 "generator ya yard"'],
  // Cash is taken out, though somebody is called like the town; "yake" is the funds' that were asked for.
  ['900,000 cash from nmb, permits Rusumo', 'cash-withdraw NMB 900,000 "permits Rusumo"'],
  ['salio la Ulinzi? / hamisha 1m yake kwenda Gurudumu', 'balance-transfers Ulinzi Escort Services Gurudumu 1,000,000'],
  ['pay T 504 DWS insurance, 200,000 now, rest later', 'monthly-expense-payments 200,000'],
  ['200,000 against the open insurance cost of T 504 DWS', 'monthly-expense-payments 200,000'],
  ['Gurudumu funds plus 600,000, non-bank, reconciliation', 'supplier-balances Gurudumu 600,000 "reconciliation"'],
  // Dictated: plates and invoices are figures, and what follows is the amount.
  ['mteja amelipa ankara hl sifuri tatu nane mbili laki tano nmb', 'transactions 500,000 NMB'],
  // What was paid for an owner is his, and no cash of the office; money to use later is a top-up.
  [
    'kodi ya nyumba ya Beatrice Msangi laki tisa imelipwa toka nmb',
    'personal-expenses Beatrice Msangi 900,000 NMB "kodi ya nyumba"',
  ],
  ['tumewatumia Rusumo 10m za kutumia mbele, nmb', 'supplier-topups NMB Rusumo Border Services 10,000,000'],
  [
    'ongeza 800k funds za Gurudumu kutoka nmb / no bank, its a discount',
    'supplier-balances Gurudumu 800,000 "discount"',
  ],
  // What funds came for stands in a clause of its own, or right behind the bank that had no part in it.
  ['Add 3m to our Gurudumu funds, their refund, no bank involved', 'supplier-balances Gurudumu 3,000,000 "refund"'],
  [
    "add 500,000 to Gurudumu's balance, overcharge they gave back, no bank",
    'supplier-balances Gurudumu 500,000 "overcharge they gave back"',
  ],
  [
    'Gurudumu +600k kwenye funds, hakuna benki ni credit note yao',
    'supplier-balances Gurudumu 600,000 "credit note yao"',
  ],
  ['toa 60k nmb, nauli ya Khadija kwenda benki', 'cash-withdraw NMB 60,000 "nauli ya Khadija kwenda benki"'],
  // Whoever gets what another one has gets it from him.
  ['Gurudumu wapewe 1.8m ya Rusumo', 'balance-transfers Rusumo Border Services Gurudumu 1,800,000'],
  // A receipt's number joins what the money was for, and other goods take the place of all of it.
  ['toa 500k nmb ya matairi / weka note risiti 4471', 'cash-withdraw NMB 500,000 "matairi, risiti 4471"'],
  [
    'personal revenue Zainabu Minja 2.1m shop rent, nmb / farm harvest, not rent',
    'personal-revenues Zainabu Minja 2,100,000 NMB "farm harvest"',
  ],
  // Beside an account, too, a reply says what for: in the words of the books, or as support that asks for no help.
  [
    'personal expense Salum Mkumbo 400k / building materials, nmb',
    'personal-expenses Salum Mkumbo 400,000 NMB "building materials"',
  ],
  [
    'personal expense Salum Mkumbo 400k / msaada wa familia, nmb',
    'personal-expenses Salum Mkumbo 400,000 NMB "msaada wa familia"',
  ],
  // Behind an unknown word, a supplier is nothing that cash is taken out for.
  ['Load Ulinzi 2.4M, nmb, today', ''],
  // Whoever asks about money that has moved orders none.
  ['leo 650,000 zilitoka nmb, zilienda wapi na ni za nini', ''],
  ['who took 450,000 from nmb last week', ''],
  ['hivi ni kweli tulitoa 450,000 nmb', ''],
  ['T 504 DWS imelipwa na Juma', ''],
  // Money that is in an account has come, whatever else is told.
  ['amemalizia sasa hivi, 1,350,000 ipo nmb. weka hiyo kwanza', ''],
  ['Frank Shirima anadai kapewa laki tatu tu', ''],
  ['ulinzi wa ofisi 500k nmb', 'cash-withdraw NMB 500,000 "ulinzi wa ofisi"'],
  // Whom it is taken from gives, and whom it is brought to gets it.
  ['Chukua 5m kwenye fund ya Ulinzi, peleka QIM', 'balance-transfers Ulinzi Escort Services QIM 5,000,000'],
  [
    'Mpaka wamepokea 3m kutoka nmb, deposit ya customs',
    'supplier-topups NMB Mpaka Clearing Agents 3,000,000 "deposit ya customs"',
  ],
  // What others have done tells why their funds grow, and a word of the trade is part of what for.
  [
    'Kibaha wametu-overcharge 180,000, wanairudisha kwenye funds, haipiti bank. Ongeza',
    'supplier-balances Kibaha Tyre Centre 180,000 "wametu-overcharge"',
  ],
  ['Gurudumu wamerefund 180k, ongeza kwenye balance, hakuna bank', 'supplier-balances Gurudumu 180,000 "wamerefund"'],
  [
    'Kibaha to Ulinzi 3m, funds za escort ya wiki',
    'balance-transfers Kibaha Tyre Centre Ulinzi Escort Services 3,000,000 "escort ya wiki"',
  ],
  // An invoice goes by its customer, truck and town, too.
  ['twiga tiles wamelipa invoice ya 504 DWS ya Mwanza yote, nmb', 'transactions 3,900,000 NMB'],
  ['mlima steel wamemaliza ile invoice ya mwanza T 379 DMG 3.9m, nmb', 'transactions 3,900,000 NMB'],
  // What an owner has sold or harvested is his revenue, where no word says that it was spent.
  [
    'Omary Pallangyo 2,300,000 farm harvest, QIM fund',
    'personal-revenues Omary Pallangyo 2,300,000 QIM "farm harvest"',
  ],
  ['gharama za Omary Pallangyo 300,000 mavuno', 'personal-expenses Omary Pallangyo 300,000 QIM "mavuno"'],
  // Its kind in short, and the verb that only asks for it, are in no name.
  [
    'PREV, Omary Pallangyo, 2,300,000, farm harvest, QIM fund',
    'personal-revenues Omary Pallangyo 2,300,000 QIM "farm harvest"',
  ],
  [
    'Sajili bima ya gari T 899 DDC, 490,000, Bima Salama',
    'monthly-expenses 490,000 Bima Salama Insurance T 899 DDC "Truck insurance"',
  ],
  // What it is for stands anywhere in the order. How it is booked, and which way the money goes, is no part of it.
  [
    'Please record TZS 900,000 school fees as a personal expense of Agnes Maro',
    'personal-expenses Agnes Maro 900,000 QIM "school fees"',
  ],
  [
    'Agnes Maro sold a plot and left 7m with us, please record it as her personal revenue',
    'personal-revenues Agnes Maro 7,000,000 QIM "sold a plot"',
  ],
  [
    'Gurudumu wametupa discount 350k, iongeze kwenye funds zao, hakuna benki hapo',
    'supplier-balances Gurudumu 350,000 "discount"',
  ],
  // Below a summary, only who says that it was for something else changes that.
  [
    'toa 500k nmb, nauli za mafundi / fanya 450k, mmoja amekuja na gari yake',
    'cash-withdraw NMB 450,000 "nauli za mafundi"',
  ],
  [
    'toa 500k nmb, nauli za mafundi / fanya 450k, sio nauli ni chakula cha mafundi',
    'cash-withdraw NMB 450,000 "chakula cha mafundi"',
  ],
  ['toa 500k nmb / mgao wa wamiliki wa magari', 'cash-withdraw NMB 500,000 "mgao wa wamiliki wa magari"'],
  // When something else is paid or due is no day of this money.
  ['topup Gurudumu 1m nmb / iwe 800k, mishahara inalipwa kesho', 'supplier-topups NMB Gurudumu 800,000'],
  ['topup Gurudumu 1m nmb / iwe 800k, invoice ya november haijaja', 'supplier-topups NMB Gurudumu 800,000'],
  // Whoever is named has a place in what is booked, and is never only a word of its note.
  ['prepaid ya gurudumu +1.8m, nmb', 'supplier-topups NMB Gurudumu 1,800,000'],
  ['XQJ Frank Shirima 650000', ''],
  [
    'Ulinzi escort wametoa credit note 1m, ongeza kwenye funds bila benki',
    'supplier-balances Ulinzi Escort Services 1,000,000 "credit note"',
  ],
  // Trucks in a row, however they are written: none is left out, and one that isn't there is asked about.
  ...['403, 671 na 742', '403/671/742', 'T403, T671 and 742 DZG'].map(
    (trucks) =>
      [
        `service contract Moro Diesel 750,000 gawa sawa ${trucks}`,
        ['T 403 DGH', 'T 671 DXT', 'T 742 DZG']
          .map((plate) => `monthly-expenses 250,000 Morogoro Diesel Clinic ${plate} "Service contract"`)
          .join('; '),
      ] as const,
  ),
  ['service contract Moro Diesel 750,000 gawa sawa 403, 999 na 742', ''],
  ['service contract Moro Diesel 750,000 gawa sawa 403, DXX na 742', ''],
  ['lipa weighbridge za 816, 476 na 103', ''],
  // What has been paid already is still to be booked, also where only the clause behind it orders that.
  [
    'weighbridge za 816 na 476 tumeshazilipa leo, clear zote',
    'monthly-expense-payments 85,000; monthly-expense-payments 95,000',
  ],
  ['weighbridge 816 DQV 85,000 imeshalipwa jana, iondoe kwenye madeni', 'monthly-expense-payments 85,000'],
  // Whoever was told about is topped up; a verb that nobody knows takes no cash out, and what shall be there isn't added.
  ['salio la Gurudumu? / please top it up with 2m from nmb', 'supplier-topups NMB Gurudumu 2,000,000'],
  // It may say what has paid a cost.
  ['585,000 salio la Gurudumu', ''],
  ['top it up with 2m from nmb', ''],
  ['refund them 2m from nmb', ''],
  ['swap 2m nmb', ''],
  ['top Gurudumu up to 92m from nmb', 'supplier-topups NMB Gurudumu 2,000,000'],
  ['ongeza salio la Gurudumu lifike 92m kutoka nmb', 'supplier-topups NMB Gurudumu 2,000,000'],
  // Where all that are named have a place, nobody else is looked for.
  [
    'kodi ya nyumba ya Beatrice Msangi 1,250,000 itoke funds za Mizani',
    'personal-expenses Beatrice Msangi 1,250,000 Mizani Weighbridge Agents "kodi ya nyumba"',
  ],
  // What is said while its kind is asked for changes the order.
  [
    'service 742 DZG 455,000, Morogoro Diesel Clinic / Iringa Roadside / monthly',
    'monthly-expenses 455,000 Iringa Roadside Garage T 742 DZG "Service contract"',
  ],
  // Digits that are nearly a truck's name one.
  [
    'monthly weighbridge Mizani 90,000 for 741 DZG / 742 DZG sorry',
    'monthly-expenses 90,000 Mizani Weighbridge Agents T 742 DZG "Weighbridge subscription"',
  ],
  ['Rusumo waekewe 6m, nmb', 'supplier-topups NMB Rusumo Border Services 6,000,000'],
  // Whoever refuses, is closed or has none neither gives nor gets it.
  ['ongeza salio la Gurudumu 1m bila benki, Kibaha wamekataa', 'supplier-balances Gurudumu 1,000,000'],
  ['topup Gurudumu 1m nmb, Kibaha hawana tairi', 'supplier-topups NMB Gurudumu 1,000,000'],
  ['toa 200k nmb ya kodi, crdb imefungwa', 'cash-withdraw NMB 200,000 "kodi"'],
  ['Kibaha wamekataa, weka 1m nmb', ''],
  // Corrected in the same breath.
  ['topup Mkuki Makambako no wait Mkuki Chalinze 2m kutoka nmb', 'supplier-topups NMB Chalinze 2,000,000'],
  // A letter that is missing turns no income into an expense, and an unknown word in its place makes the app ask.
  ['revenu ya owner Agnes Maro 2m, kukodisha trela', 'personal-revenues Agnes Maro 2,000,000 QIM "kukodisha trela"'],
  ['mapokezi ya owner Agnes Maro 2m, kukodisha trela', ''],
  // Whoever gets it and isn't known is asked for, and no purpose.
  ['tuma laki 5 kutoka QIM kwenda Xyz Traders', ''],
  // Who breaks off and says it again means the latter.
  ['topup Gurudumu 1.8m toka petty... toka nmb', 'supplier-topups NMB Gurudumu 1,800,000'],
  ['Gurudumu ongezea 6m nmb ndo inalipa', 'supplier-topups NMB Gurudumu 6,000,000'],
  ['nimewatumia ulinzi 1.4m nmb jana usiku', 'supplier-topups NMB Ulinzi Escort Services 1,400,000'],
  ['cash withdrawal nmb 2m deposit ya godown', 'cash-withdraw NMB 2,000,000 "deposit ya godown"'],
  // Who sends money into an account has brought it, and who deducts some has taken it.
  ['Agnes Maro ametuma 200k nmb', 'personal-revenues Agnes Maro 200,000 NMB'],
  ['mlima steel wametuma hela 3.9m nmb', ''],
  ['Gurudumu wamekata 200k kwenye salio', ''],
  [
    'T 693 DPT insurance Bima Salama 460k october',
    'monthly-expenses 460,000 Bima Salama Insurance T 693 DPT "Truck insurance"',
  ],
  // An invoice tells what a figure without a unit means.
  ['HL-0382 3.9 nmb wamelipa', 'transactions 3,900,000 NMB'],
  // What is left was not paid.
  ['HL-0382 wamelipa ila wamebakiza laki 3, nmb', 'transactions 3,600,000 NMB'],
  ['HL-0382 zimebaki laki 5, nmb', ''],
  ['kama Gurudumu wakileta tairi walipe 2m / kutoka nmb', ''],
  // Below what wasn't recorded, the next message tells its kind.
  [
    'oil change T 693 DPT 220,000 Morogoro Diesel Clinic / Monthly expense',
    'monthly-expenses 220,000 Morogoro Diesel Clinic T 693 DPT "oil change"',
  ],
  ['Gurudumu need money on their balance: 3 million from nmb', 'supplier-topups NMB Gurudumu 3,000,000'],
  // How somebody knows of it, whom he talked to and why it is needed costs an order nothing.
  [
    'Nimezungumza na Selcom. Wamekubali 3,000,000 za salio letu kwao zihamie Puma',
    'balance-transfers SELCOM PUMA 3,000,000',
  ],
  ['I got off the phone with Gurudumu. Please send them 800,000 from nmb', 'supplier-topups NMB Gurudumu 800,000'],
  ['Nimeona kwenye sms kwamba mteja amelipa HL-0382 laki tano nmb', 'transactions 500,000 NMB'],
  ['Could we get 75,000 out of nmb? The printer has no toner.', 'cash-withdraw NMB 75,000 "printer has no toner"'],
  ['Agnes Maro kachukua 500k, iandike kama matumizi yake', 'personal-expenses Agnes Maro 500,000 QIM'],
  ['Wanatudai mizani ya T 816 DQV. Deni ni 85,000, lakini kwa sasa lipa 50,000 tu', 'monthly-expense-payments 50,000'],
  // Who does it gives, and what a garage has brought is what it costs.
  ['Gurudumu irudishe 500k QIM', 'balance-transfers Gurudumu QIM 500,000'],
  [
    'Morogoro Diesel wameleta service contract mpya ya 938 DBQ laki mbili na arobaini',
    'monthly-expenses 240,000 Morogoro Diesel Clinic T 938 DBQ "Service contract"',
  ],
  ['Omary Bakari 600k hospital personal expense', 'personal-expenses Omary Bakari 600,000 QIM "hospital"'],
  // A truck goes by its driver, an account by its last digits.
  ['lipa bima ya gari la Juma Mwinyi', 'monthly-expense-payments 475,000'],
  [
    '4m kwa Mpaka Clearing, kutoka a/c inayoishia 6980 ya jumapili',
    'supplier-topups Benki ya Pwani Mpaka Clearing Agents 4,000,000',
  ],
  // What could change it does.
  ['toa 50000 nmb, sio leo', ''],
  ['toa 50000 nmb kama ipo', ''],
  // How it is paid and told is no purpose; a single word is none beside a phrase.
  [
    'hospital bill ya Esther Swai 380k, personal expense. tulilipa direct from nmb',
    'personal-expenses Esther Swai 380,000 NMB "hospital bill"',
  ],
  [
    'Ada ya shule ya Agnes Maro 1.2m imelipwa, personal yake. QIM kama kawaida',
    'personal-expenses Agnes Maro 1,200,000 QIM "Ada ya shule"',
  ],
  // An account by the end of its number
  [
    'nimechukua cash 750,000 kwenye ile akaunti inayoishia 411, ya kukarabati jenereta',
    'cash-withdraw NMB 750,000 "kukarabati jenereta"',
  ],
  [
    'gari T 693 DPT, bima ya gari mwezi huu, 455,000, Bima Salama. angalia kama umesikia vizuri 🙏',
    'monthly-expenses 455,000 Bima Salama Insurance T 693 DPT "Truck insurance"',
  ],
  // The usual words start what they mean.
  ['toa 500000 nmb', 'cash-withdraw NMB 500,000'],
  ['toa dola 500 kutoka nmb', 'cash-withdraw NMB USD 500'],
  ['naomba utoe milioni moja nmb tafadhali', 'cash-withdraw NMB 1,000,000'],
  ['topup puma 2m kutoka nmb', 'supplier-topups NMB PUMA 2,000,000'],
  ['ongeza salio puma 400000 kutoka nmb', 'supplier-topups NMB PUMA 400,000'],
  ['ongeza salio puma 400000', 'supplier-balances PUMA 400,000'],
  ['tuma laki tano kutoka Gurudumu kwenda Mkuki Chalinze', 'balance-transfers Gurudumu Chalinze 500,000'],
  ['nataka kuhamisha 500000 kutoka selcom kwenda puma', 'balance-transfers SELCOM PUMA 500,000'],
  ['toa 5m nmb, deposit ya kiwanja cha yard', 'cash-withdraw NMB 5,000,000 "deposit ya kiwanja cha yard"'],
  ['toa 1.1m nmb, vifaa vya IT', 'cash-withdraw NMB 1,100,000 "vifaa vya IT"'],
  // What nobody else in the order takes is what it is for, or what a cost is called.
  ['cash 500k kutoka nmb, kodi ya godown Tunduma', 'cash-withdraw NMB 500,000 "kodi ya godown Tunduma"'],
  ['withdrawal 800k nmb owners share ya wiki', 'cash-withdraw NMB 800,000 "owners share ya wiki"'],
  ['harusi 500k Agnes Maro', 'personal-expenses Agnes Maro 500,000 QIM "harusi"'],
  [
    'new monthly cost: wheel alignment, Kibaha Tyre Centre, T 693 DPT, 55,000',
    'monthly-expenses 55,000 Kibaha Tyre Centre T 693 DPT "wheel alignment"',
  ],
  [
    'greasing ya mwezi T 693 DPT elfu themanini morogoro diesel clinic',
    'monthly-expenses 80,000 Morogoro Diesel Clinic T 693 DPT "greasing"',
  ],
  ['parking T 693 DPT 60,000 Mizani', 'monthly-expenses 60,000 Mizani Weighbridge Agents T 693 DPT "parking"'],
  ['T 504 DWS bima, punguza deni 100,000', 'monthly-expense-payments 100,000'],
  [
    'topup puma 2m kutoka nmb / cancel hiyo / weka 600k Gurudumu badala yake, kutoka nmb',
    'supplier-topups NMB Gurudumu 600,000',
  ],
  [
    'Gurudumu wametupa credit note 340,000. ingiza kwenye salio letu kwao, hakuna bank',
    'supplier-balances Gurudumu 340,000 "credit note"',
  ],
  ['toa 700k nmb - security deposit ya ofisi mpya', 'cash-withdraw NMB 700,000 "security deposit ya ofisi mpya"'],
  [
    'Mizani wamezidi, rudisha 1m kwa Ulinzi',
    'balance-transfers Mizani Weighbridge Agents Ulinzi Escort Services 1,000,000',
  ],
  ['HL-0370 full payment nmb / sio 0370 ni 0382', 'transactions 3,900,000 NMB'],
  ['hamisha Gurudumu 1m toka SELCOM', 'balance-transfers SELCOM Gurudumu 1,000,000'],
  ['salio letu kwa SELCOM litumike kuongeza Gurudumu 500k', 'balance-transfers SELCOM Gurudumu 500,000'],
  ['Gurudumu wanahitaji 500k, SELCOM watoe', 'balance-transfers SELCOM Gurudumu 500,000'],
  [
    'tyre check ya mwezi T 693 DPT 35k Kibaha Tyre Centre',
    'monthly-expenses 35,000 Kibaha Tyre Centre T 693 DPT "tyre check"',
  ],
  [
    'add 200,000 to Gurudumu funds, no bank. Refund of cancelled order',
    'supplier-balances Gurudumu 200,000 "Refund of cancelled order"',
  ],
  ['lipa Agnes Maro 50000', 'personal-expenses Agnes Maro 50,000 QIM'],
  ['revenue Agnes Maro 500000', 'personal-revenues Agnes Maro 500,000 QIM'],
  ['mteja amelipa HL-0382 laki tano nmb', 'transactions 500,000 NMB'],
  ['lipa QT-0373 nusu nmb', 'transactions 550,000 NMB'],
  ['lipa HL-0382 / nusu nmb', 'transactions 1,950,000 NMB'],
  ['nahitaji 600000 kutoka crdb', 'cash-withdraw CRDB 600,000'],
  ['toa pesa nmb / laki saba', 'cash-withdraw NMB 700,000'],
  [
    'mapato binafsi Esther Swai 400000 benk crdb kodi ya nyumba',
    'personal-revenues Esther Swai 400,000 CRDB "kodi ya nyumba"',
  ],
  ['supplier topup puma laki nne / crdb', 'supplier-topups CRDB PUMA 400,000'],
  ['received 1.9m for invoice HL-0382 into nmb', 'transactions 1,900,000 NMB'],
  ['move 1.5m from selcom to puma on 18/10', 'balance-transfers SELCOM PUMA 1,500,000'],
  // Who gives and who receives, said in a roundabout way; without a giver it is asked.
  ['gurudumu wamelalamika, wapelekee 450000 kupitia nmb', 'supplier-topups NMB Gurudumu 450,000'],
  ['weka 700000 fundi kutoka nmb', 'supplier-topups NMB Fundi Truck Spares 700,000'],
  ['tuma 300000 gurudumu / nmb', 'supplier-topups NMB Gurudumu 300,000'],
  [
    'esther swai 500000 kiwanja / ameuza, ni mapato yake sio matumizi',
    'personal-revenues Esther Swai 500,000 QIM "kiwanja"',
  ],
  // In a hurry.
  ['withdrw 500000 nmb', 'cash-withdraw NMB 500,000'],
  ['trasfer 250000 kutoka selcom kwenda puma', 'balance-transfers SELCOM PUMA 250,000'],
  // Said in two sentences: what the second speaks of stands in the first.
  ['Gurudumu wanahitaji milioni 3. Tumia akaunti ya crdb kuwaongezea salio', 'supplier-topups CRDB Gurudumu 3,000,000'],
  [
    'Mafuta yanaisha Chalinze. Mkuki wa huko wapewe 2m kutoka crdb',
    'supplier-topups CRDB Chalinze 2,000,000 "Mafuta yanaisha Chalinze"',
  ],
  ['Rusumo wana milioni 40. Toa kumi za hizo uwape puma', 'balance-transfers Rusumo Border Services PUMA 10,000,000'],
  [
    'Chukua milioni kumi salio la Rusumo, wape puma milioni hizo zote',
    'balance-transfers Rusumo Border Services PUMA 10,000,000',
  ],
  ['Kibaha wana 4m kwenye salio, hamishia Gurudumu 1.5m', 'balance-transfers Kibaha Tyre Centre Gurudumu 1,500,000'],
  ['selcom wanarudisha milioni 1 kwenye salio la puma', 'balance-transfers SELCOM PUMA 1,000,000'],
  ['transfer two million from selcom to puma / No, just one and a half.', 'balance-transfers SELCOM PUMA 1,500,000'],
  ['can you take 700k from nmb for the staff uniforms?', 'cash-withdraw NMB 700,000 "staff uniforms"'],
  [
    'Rashid Macha alikopa 2m kwetu za ujenzi wa nyumba, ziwe gharama kwenye akaunti yake ya mmiliki',
    'personal-expenses Rashid Macha 2,000,000 QIM "ujenzi wa nyumba"',
  ],
  // A cost of a truck that waits in the books.
  ['Mizani ya T 103 DQC bado hatujalipa, lipa elfu sabini yote', 'monthly-expense-payments 70,000'],
  ['Lipa mizani ya T 816 DQV, ile ya 85,000 ambayo bado iko wazi', 'monthly-expense-payments 85,000'],
  ['make a part payment of 200,000 on the T 504 DWS insurance', 'monthly-expense-payments 200,000'],
  ['weka malipo ya sehemu 200,000 bima T 504 DWS', 'monthly-expense-payments 200,000'],
  ['bima T 504 DWS, sehemu ya malipo 200,000', 'monthly-expense-payments 200,000'],
  ['toa 100k nmb malipo ya bima ya T 504 DWS', 'cash-withdraw NMB 100,000 "bima ya T 504 DWS"'],
  // What is owed, of when it is and whose funds pay it changes no payment into anything else.
  ['Bima ya T 504 DWS ya 475k tusiimalize yote. Lipa laki mbili tu leo', 'monthly-expense-payments 200,000'],
  ['Bima ya T 504 DWS inadaiwa 475,000. Tulipe 150,000 leo, iliyobaki baadaye', 'monthly-expense-payments 150,000'],
  [
    'Mizani ya T 816 DQV ya tarehe 18 bado ipo unpaid. Ilipwe yote, balance yetu ya Mizani ipo ya kutosha',
    'monthly-expense-payments 85,000',
  ],
  [
    'service contract ya T 575 DRU, Morogoro Diesel Clinic, 240,000, ankara ya tarehe 12/10',
    'monthly-expenses 240,000 Morogoro Diesel Clinic T 575 DRU "Service contract"',
  ],
  ['lipa nusu ya bima ya T 504 DWS kwenye balance ya Bima Salama', 'monthly-expense-payments 237,500'],
  // Nor does what it isn't.
  [
    'Agnes Maro kanunuliwa mbegu, 300,000. Ni ya kwake binafsi sio ya gari',
    'personal-expenses Agnes Maro 300,000 QIM "mbegu"',
  ],
  [
    'Puma wametupa credit note ya 350,000. Iongeze kwenye funds zao, hakuna hela iliyotoka benki',
    'supplier-balances PUMA 350,000 "credit note"',
  ],
  // Named twice, he is one.
  [
    'Agnes Maro alichukua 400k pale Gurudumu, ya familia yake. Ni matumizi yake binafsi kutoka funds za Gurudumu',
    'personal-expenses Agnes Maro 400,000 Gurudumu "familia yake"',
  ],
  // Of a long story, one sentence is the order.
  [
    'Wiki iliyopita ilikuwa balaa, umeme ukakatika. Ijumaa ikabidi tuwanunulie wakaguzi chakula, ikafika 420,000, ilitoka nmb. Sasa nafunga kitabu naona haipo. Iweke tafadhali.',
    'cash-withdraw NMB 420,000 "wakaguzi chakula"',
  ],
  // A workman or a meal is paid for, whichever shop has the word in its name.
  ['peleka 900k fundi / nmb', 'cash-withdraw NMB 900,000 "fundi"'],
  ['Agnes Maro personal expense 150k tiketi ya basi', 'personal-expenses Agnes Maro 150,000 QIM "tiketi ya basi"'],
  ['Kiasi cha TZS 45,000 kimetolewa nmb', 'cash-withdraw NMB 45,000'],
  // What is put down for a truck is a cost, and no money of whoever sold it.
  [
    'weka mizani ya T 617 DAR 75,000 kwa Mizani Weighbridge',
    'monthly-expenses 75,000 Mizani Weighbridge Agents T 617 DAR "Weighbridge subscription"',
  ],
  // What money is for is a note, with plates and figures; thanks and haste are none.
  ['toa 180000 nmb kwa ajil ya intaneti', 'cash-withdraw NMB 180,000 "intaneti"'],
  ["top up Gurudumu's own supplier account with 4m from crdb", 'supplier-topups CRDB Gurudumu 4,000,000'],
  ['toa 500000 nmb kwa ajili ya mafuta ya T 103 DQC', 'cash-withdraw NMB 500,000 "mafuta ya T 103 DQC"'],
  ['transfer 1m from selcom to puma for tyres', 'balance-transfers SELCOM PUMA 1,000,000 "tyres"'],
  ['ongeza salio la QIM kiasi 2 milioni maelezo: deposit slip', 'supplier-balances QIM 2,000,000 "deposit slip"'],
  ['toa 500000 nmb haraka, asante sana', 'cash-withdraw NMB 500,000'],
  [
    'Habari za asubuhi. Naomba unisaidie kuhamisha 800,000 kutoka selcom kwenda puma. Asante sana kwa msaada.',
    'balance-transfers SELCOM PUMA 800,000',
  ],
  [
    'tuma 350000 kutoka selcom kwenda puma, diesel ya escort',
    'balance-transfers SELCOM PUMA 350,000 "diesel ya escort"',
  ],
  ['toa 320000 kununua spana / petty cash dar', 'cash-withdraw Cash 320,000 "kununua spana"'],
  // It is one phrase, and none of the words around it.
  ['Agnes Maro personal expense 75000, nyama ya sikukuu', 'personal-expenses Agnes Maro 75,000 QIM "nyama ya sikukuu"'],
  ['Mwisho wa siku sasa, toa 70000 nmb nauli za vibarua', 'cash-withdraw NMB 70,000 "nauli za vibarua"'],
  ['toa 25000 nmb kwa ajili ya mahari... natania, ni ya matangazo', 'cash-withdraw NMB 25,000 "matangazo"'],
  ['toa hela ya maua / 50000 / nmb', 'cash-withdraw NMB 50,000 "maua"'],
  [
    "toa 60000 nmb for the generator overhaul / it should read 'generator repair', not overhaul",
    'cash-withdraw NMB 60,000 "generator repair"',
  ],
  ['toa 120000 nmb, pole kwa usumbufu, ni ya kurekebisha mlango', 'cash-withdraw NMB 120,000 "kurekebisha mlango"'],
  // Nor are the words that order it, its day, and marks.
  ['jana tulihamisha 260000 kutoka selcom kwenda puma, andika', 'balance-transfers SELCOM PUMA 260,000'],
  ['Uhamisho wa shilingi 1,350,000 kutoka selcom kwenda puma', 'balance-transfers SELCOM PUMA 1,350,000'],
  ['Agnes Maro personal expense 90,000 chakula', 'personal-expenses Agnes Maro 90,000 QIM "chakula"'],
  ['personal expense: agnes maro | 300k | likizo', 'personal-expenses Agnes Maro 300,000 QIM "likizo"'],
  ['toa laki mbili petty cash dar tarehe nane mwezi huu', 'cash-withdraw Cash 200,000'],
  // What stood beside a name stays while somebody chooses which one is meant.
  ['toa 120k petty tdm lunch / tunduma', 'cash-withdraw Cash 120,000 "lunch"'],
  // Harmless words, and others that only look like a question, a file or a comparison.
  ['toa 500000 nmb / oh samahani ni 400000', 'cash-withdraw NMB 400,000'],
  ['36k petty cash dar, picha za passport', 'cash-withdraw Cash 36,000 "picha za passport"'],
  ['kufuli 3 za store elfu 42 / toa petty cash dar', 'cash-withdraw Cash 42,000 "kufuli 3 za store"'],
  ['Move 1m from Selcom over to Puma please.', 'balance-transfers SELCOM PUMA 1,000,000'],
  ['received 1.9m for invoice HL-0382 into nmb. Can you record it?', 'transactions 1,900,000 NMB'],
  [
    'jana nilitoa 55,000 petty cash dar ya chai nikasahau kuandika, iweke kwa tarehe ya jana',
    'cash-withdraw Cash 55,000 "chai"',
  ],
  // What was corrected in the same breath, or is only half of a name.
  ['toa laki tatu hapana laki nne kutoka nmb', 'cash-withdraw NMB 400,000'],
  // The town is part of what is paid
  ['toa 60k petty cash dar nauli ya kwenda Kibaha', 'cash-withdraw Cash 60,000 "nauli ya kwenda Kibaha"'],
  [
    'toa 45,000 petty cash Dar, nauli ya Daudi Mrema kwenda Kibaha',
    'cash-withdraw Cash 45,000 "nauli ya Daudi Mrema kwenda Kibaha"',
  ],
  ['toa 50k nmb kwa ajili ya Kibaha Tyre', 'cash-withdraw NMB 50,000 "Kibaha Tyre"'],
  ['toa 2m nmb kwa ajili ya Kibaha land rates', 'cash-withdraw NMB 2,000,000 "Kibaha land rates"'],
  ['transfer 1m from selcom to kibaha, I mean puma', 'balance-transfers SELCOM PUMA 1,000,000'],
  ['topup mkuki chalinze 5m crdb / sio chalinze, makambako', 'supplier-topups CRDB Makambako 5,000,000'],
  ['hamisha 300000 kutoka selcom kwenda puma / geuza', 'balance-transfers PUMA SELCOM 300,000'],
  ["transfer 3 million from selcom to puma, no let's say 2", 'balance-transfers SELCOM PUMA 2,000,000'],
  ["topup puma 3m crdb / no, let's say 2", 'supplier-topups CRDB PUMA 2,000,000'],
  ['topup puma 2.8m crdb / fanya 3m kamili', 'supplier-topups CRDB PUMA 3,000,000'],
  ['toa 110k petty cash dar / stempu na bahasha', 'cash-withdraw Cash 110,000 "stempu na bahasha"'],
  ['cash withdraw / operations, the shilling one / 400k', 'cash-withdraw Benki ya Pwani 400,000'],
  ['salio la puma? / waongezee laki 5 kutoka crdb', 'supplier-topups CRDB PUMA 500,000'],
  ['monthly gps T 876 45k ulinzi / DPT', 'monthly-expenses 45,000 Ulinzi Escort Services T 876 DPT "gps"'],
  ['toa milioni mbili crdb cheque 004512', 'cash-withdraw CRDB 2,000,000 "004512"'],
  ['personal expense Esther 100000 crdb / Esther Luhende', 'personal-expenses Esther Luhende 100,000 CRDB'],
  [
    'personal expense Agnes Maro 75000 puma diesel ya gari',
    'personal-expenses Agnes Maro 75,000 PUMA "diesel ya gari"',
  ],
  // An account is no note, whatever stands before or behind it.
  [
    'lipa supplier puma 500000 kwa benki ya pwani operations tairi 4 za T 229 DFC',
    'supplier-topups Benki ya Pwani PUMA 500,000 "tairi 4 za T 229 DFC"',
  ],
  ['revenue Agnes Maro 500000 pwani tzs rent october', ''],
  // Whom the records know needs no label, whatever verb stands beside them.
  ['selcom ipe puma 300000', 'balance-transfers SELCOM PUMA 300,000'],
  ['toa 450,000 kwa selcom upeleke puma', 'balance-transfers SELCOM PUMA 450,000'],
  ['crdb > selcom 800k', 'supplier-topups CRDB SELCOM 800,000'],
  ['punguza 500k kwa selcom ongeza puma', 'balance-transfers SELCOM PUMA 500,000'],
  ['received 600000 from frank mtui into nmb', 'personal-revenues Frank Mtui 600,000 NMB'],
  ['mpe mariam 250000 kutoka nmb', 'personal-expenses Mariam Shayo 250,000 NMB'],
  ['hamsha 410000 kutka selcom kwnda puma', 'balance-transfers SELCOM PUMA 410,000'],
  // Nobody's funds grow out of nothing, unless they are named.
  ['mwongezee gurudumu laki tatu na nusu / kutoka nmb', 'supplier-topups NMB Gurudumu 350,000'],
  ['gurudumu 800k kutoka benki ya pwani operations', 'supplier-topups Benki ya Pwani Gurudumu 800,000'],
  ['topup rusumo border 1.1m crdb jana, permits', 'supplier-topups CRDB Rusumo Border Services 1,100,000 "permits"'],
  ['tuma 1.5m kwa gurudumu kutoka nmb, tairi 2', 'supplier-topups NMB Gurudumu 1,500,000 "tairi 2"'],
  ['matumizi ya esther swai 80k kupitia petty cash dar', 'personal-expenses Esther Swai 80,000 Cash'],
  ['naomba pesa ya lunch 25000 kutoka petty cash dar', 'cash-withdraw Cash 25,000 "lunch"'],
  ['cash withdrawal 500000 nmb salary ya Juma na Asha', 'cash-withdraw NMB 500,000 "salary ya Juma na Asha"'],
  ['bank charges 15000 crdb', 'cash-withdraw CRDB 15,000 "bank charges"'],
  ['HL-0382 imelipwa yote kwa benki crdb', 'transactions 3,900,000 CRDB'],
  ['HL-0382 yote, nmb', 'transactions 3,900,000 NMB'],
  ['HL-0382, nmb', ''],
  ['mteja kalipa hl 0370 milioni moja nmb', 'transactions 1,000,000 NMB'],
  ['lipa monthly expense weighbridge T 103 DQC yote', 'monthly-expense-payments 70,000'],
  ['lipa hl382 500000 nmb', 'transactions 500,000 NMB'],
  ['lipa HL-0382 / lipa nusu nmb', 'transactions 1,950,000 NMB'],
  // A cost that waits in the books is paid, and no money taken out for it.
  ['lipa weighbridge ya T 103 DQC 70000 kutoka nmb / kutoka salio lao', 'monthly-expense-payments 70,000'],
  [
    'gawa parking 300000 kwa T 103 DQC na T 810 DVD / ondoa T 810 DVD / ongeza T 810 DVD',
    'monthly-expenses 150,000 T 103 DQC "parking"; monthly-expenses 150,000 T 810 DVD "parking"',
  ],
  // Whoever tells that a cost is still owed wants it paid.
  ['Weighbridge ya T 103 DQC bado haijalipwa, lipa 70,000 yote', 'monthly-expense-payments 70,000'],
  // The trucks of an owner are as many as he has, or else it is asked which.
  [
    'gps ya mwezi ya malori mawili ya Abdallah Athumani, 40,000 kila lori',
    'monthly-expenses 40,000 T 103 DQC "gps"; monthly-expenses 40,000 T 693 DPT "gps"',
  ],
  ['gps ya mwezi ya malori matatu ya Abdallah Athumani, 40,000 kila lori', ''],
  // Nor is a truck that nobody knows what the cost of another one is for.
  ['gps ya mwezi T 103 DQC na gari analoendesha Zuhura, 40,000', ''],
  ['gps ya mwezi T 103 DQC 40,000 kila moja', ''],
  // What moves money may be a thing, and where it came from a reason.
  ['nmb cash withdrawal 120000, Lubumbashi office deposit', 'cash-withdraw NMB 120,000 "Lubumbashi office deposit"'],
  ['Agnes Maro earned 950,000 from trailer hire', 'personal-revenues Agnes Maro 950,000 QIM "trailer hire"'],
  [
    '35000 petty cash dar photocopy, kachukua Saidi Mbwana',
    'cash-withdraw Cash 35,000 "photocopy, kachukua Saidi Mbwana"',
  ],
  [
    'toa 120,000 petty cash dar, stationery ya ofisi, kachukua Saidi Mbwana',
    'cash-withdraw Cash 120,000 "Saidi Mbwana, stationery ya ofisi"',
  ],
  ['toa 45,000 petty cash dar, chai, amechukua Saidi Mbwana', 'cash-withdraw Cash 45,000 "Saidi Mbwana, chai"'],
  ['35000 imetoka pety cash dar kulipia stempu', 'cash-withdraw Cash 35,000 "stempu"'],
  // Whose funds are told of gives them.
  ['Salio la Selcom ni kubwa mno, peleka 5m kati ya hizo kwa Puma', 'balance-transfers SELCOM PUMA 5,000,000'],
  // A trade is no company that has it in its name.
  ['nimemlipa fundi laki moja kutoka petty cash / petty cash dar', 'cash-withdraw Cash 100,000 "fundi"'],
  ['lipa weighbridge ya T 103 DQC 70000', 'monthly-expense-payments 70,000'],
  // Of a cost, each run of words that is nobody's name tells what it is for.
  ['nimempa dereva Juma 80000 ya chakula kutoka nmb', 'cash-withdraw NMB 80,000 "chakula"'],
  [
    'nitoe 300,000 nmb nimpe Agnes Maro anunue mafuta ya jenereta ya ofisi',
    'cash-withdraw NMB 300,000 "Agnes Maro, mafuta ya jenereta ya ofisi"',
  ],
  ['kodi ya ofisi 800,000 imelipwa kutoka nmb jana', 'cash-withdraw NMB 800,000 "kodi ya ofisi"'],
  ['Ada ya shule ya mtoto wa Agnes Maro 1.8m', 'personal-expenses Agnes Maro 1,800,000 QIM "Ada ya shule ya mtoto"'],
  ['Agnes Maro amepokea kodi ya duka 900,000', 'personal-revenues Agnes Maro 900,000 QIM "kodi ya duka"'],
  ['parking ya mwezi huu T 103 DQC 30,000', 'monthly-expenses 30,000 T 103 DQC "parking"'],
  [
    'gharama ya mwezi mizani T 103 DQC 85000 / weighbridge subscription, Fundi Truck Spares',
    'monthly-expenses 85,000 Fundi Truck Spares T 103 DQC "Weighbridge subscription"',
  ],
  // What the chat doesn't book has a module of its own, and an invoice its customer.
  ['Dizeli T 103 DQC lita 400 kwa 3,100 puma', 'expenses PUMA "Dizeli lita 400"'],
  ['weka 370,000 kwenye nmb, mauzo ya matairi', ''],
  // What is owed for a trip is paid through its supplier's funds.
  [
    'lipa diesel ya T 355 DNJ 3,284,400 kutoka nmb',
    'supplier-topups NMB Makambako 3,284,400 "Diesel ya T 355 DNJ, 2026-10-19, Mkuki Energies Makambako"; expense-payments 3,284,400',
  ],
  ['weka 65k ya keki petty cash dar', 'cash-withdraw Cash 65,000 "keki"'],
  ['mtumie Ulinzi 2.5m kutoka nmb', 'supplier-topups NMB Ulinzi Escort Services 2,500,000'],
  // Who says what he wants is asked for the rest; an account beside the amount is no note.
  ['nataka kutoa cash / petty cash tunduma / 70000 / kulipa vibarua', 'cash-withdraw Cash 70,000 "kulipa vibarua"'],
  ['ingiza personal revenue / Esther Swai / 550k nmb', 'personal-revenues Esther Swai 550,000 NMB'],
  ['Kopa Ridge settled HL-0382 into nmb', ''],
  ['Mlima Steel settled HL-0382 into nmb', 'transactions 3,900,000 NMB'],
  ['ongeza 1.8m puma / nmb', 'supplier-topups NMB PUMA 1,800,000'],
  // What only names the kind, its day or its reason changes nothing.
  [
    'petty cash dar 45,000 imetoka, kuosha magari ya ofisi, iandike kama cash withdraw',
    'cash-withdraw Cash 45,000 "kuosha magari ya ofisi"',
  ],
  ['weka withdraw ya jumapili: 95000 petty cash dar, mlinzi wa ziada', 'cash-withdraw Cash 95,000 "mlinzi wa ziada"'],
  // Who got it is named, too, where nobody else is.
  ['CEO amechukua 400,000 cash kutoka petty cash dar sasa hivi', 'cash-withdraw Cash 400,000 "CEO"'],
  ['mlinzi wa yard amepewa 35,000 ya maji petty cash dar', 'cash-withdraw Cash 35,000 "mlinzi wa yard, maji"'],
  ['i want remove money petty cash dar 55000 for buy padlock', 'cash-withdraw Cash 55,000 "padlock"'],
  [
    'I took 250,000 from petty cash dar on Friday for the police report fees',
    'cash-withdraw Cash 250,000 "police report fees"',
  ],
  [
    'gurudumu walitutoza mara mbili wamerudisha 325000, ongeza kwenye balance yao',
    'supplier-balances Gurudumu 325,000',
  ],
  ['gurudumu tuwaongezee salio 2,000,000 bila benki', 'supplier-balances Gurudumu 2,000,000'],
  [
    'mizani weighbridge +750k bila benki, wameturudishia overcharge',
    'supplier-balances Mizani Weighbridge Agents 750,000 "wameturudishia overcharge"',
  ],
  // What a supplier bills month by month, with the same amount, is no cost of a trip.
  [
    'weighbridge T 403 DGH 85,000 mizani leo',
    'monthly-expenses 85,000 Mizani Weighbridge Agents T 403 DGH "Weighbridge subscription"',
  ],
  ['weighbridge T 403 DGH 12,000 mizani leo', ''],
  ['service ya 919 DBP punguza laki moja kwenye deni', 'monthly-expense-payments 100,000'],
  [
    'Gurudumu wamerudisha 240,000 ya double charge, iingie fund yao, hakuna benki',
    'supplier-balances Gurudumu 240,000 "double charge"',
  ],
  ['move fuel funds Gurudumu to mkuki chalinze, 5,000,000', 'balance-transfers Gurudumu Chalinze 5,000,000 "fuel"'],
  [
    'add 1,000,000 to Gurudumu funds, no bank account, annual discount',
    'supplier-balances Gurudumu 1,000,000 "annual discount"',
  ],
  [
    'Sikiliza, yule mama Agnes Maro alinipigia simu, anahitaji laki nane za kodi ya nyumba, tumpe kutoka nmb, andika ni personal expense yake',
    'personal-expenses Agnes Maro 800,000 NMB "kodi ya nyumba"',
  ],
  ['kibaha watoe laki tisa kwa gurudumu', 'balance-transfers Kibaha Tyre Centre Gurudumu 900,000'],
  // A customer's payment, told by what it is a part of, or by the trip of its invoice.
  ['HL-0382 wamelipa 2m tu kati ya 3.9, nmb', 'transactions 2,000,000 NMB'],
  ['Mlima Steel settled what was left on HL-0382, money is in nmb', 'transactions 3,900,000 NMB'],
  ['mlima steel wamelipa ile invoice ya mwanza T 379 DMG 3.9m, nmb', 'transactions 3,900,000 NMB'],
  ['mlima steel wamelipa ile invoice ya lusaka 3.9m, nmb', ''],
  // Who pays the company gets nothing from it.
  ['agnes maro amelipa 500000 nmb', 'personal-revenues Agnes Maro 500,000 NMB'],
  ['frank mtui ametupa laki sita, weka nmb', 'personal-revenues Frank Mtui 600,000 NMB'],
  ['wateja wamelipa 500000 nmb', ''],
  ['puma wamerudisha 300000 nmb', ''],
  ['lipa 1m nmb', ''],
  ['hamisha 300k puma kwenda nmb', ''],
  ['punguza salio la puma 500k', ''],
  ['HL-0370 mteja atalipa 500k nmb', ''],
  ['hatujalipa puma 500k kutoka nmb', ''],
  // What is booked already is taken back elsewhere, whatever the form of the verb.
  ['ile personal expense ya Agnes Maro 500000 ya jana ifutwe / ndio', ''],
  ['topup ya puma 800000 kutoka nmb ya leo irudishwe / ndio', ''],
  ["delete yesterday's transfer of 500000 from selcom to puma / ndio", ''],
  // An account beside an invoice that was paid tells where the money came in.
  ['HL-0382 imelipwa crdb', 'transactions 3,900,000 CRDB'],
  ['Mlima Steel wamemalizia HL-0382 leo crdb', 'transactions 3,900,000 CRDB'],
  ['HL-0382 haijalipwa crdb', ''],
  ['invoice zilizolipwa leo crdb: HL-0382, HL-0370', 'transactions 3,900,000 CRDB; transactions 2,700,000 CRDB'],
  // Rent that came in, and a cost of next month.
  ['kodi ya duka la Agnes Maro 700000 imeingia', 'personal-revenues Agnes Maro 700,000 QIM "kodi ya duka"'],
  [
    'service contract ya mwezi ujao T 103 DQC 300000 monthly expense',
    'monthly-expenses month 11 300,000 T 103 DQC "Service contract"',
  ],
  // What is asked in between leaves the draft as it was.
  ['topup puma 1.5m nmb / hii inatoka akaunti gani?', 'supplier-topups NMB PUMA 1,500,000'],
  ['toa 300k nmb / puma ina salio gani / ndio', 'cash-withdraw NMB 300,000'],
  ['toa 300k nmb / fungua trucks / ndio', 'cash-withdraw NMB 300,000'],
  ['toa 300k nmb / acha hiyo, toa 50000 crdb', 'cash-withdraw CRDB 50,000'],
  ['topup puma 2m / safari zilizo wazi / nmb', 'supplier-topups NMB PUMA 2,000,000'],
  ['toa 300k nmb / topup puma 2m crdb', 'cash-withdraw NMB 300,000'],
  // What nothing explains is asked about.
  ['kopesha puma 300000', ''],
  ['toa laki tano nmb usd', ''],
  ['personal expense Agnes Maro 330000 / On second thought, please cancel this request. Thank you.', ''],
  ['balance transfer puma 300000 bila vat', ''],
  [
    'monthly expense Permit T 103 DQC na T 810 DVD 60000 kila lori',
    'monthly-expenses 60,000 T 103 DQC "Permit"; monthly-expenses 60,000 T 810 DVD "Permit"',
  ],
  // What may be meant in two ways is asked until it is chosen, whatever is said in between.
  ['puma 650000 selcom', ''],
  ['puma 650000 selcom / jana / kwenda puma', 'balance-transfers SELCOM PUMA 650,000'],
  ['balance transfer / selcom / puma / 500000', ''],
  ['balance transfer / selcom / puma / 500000 / kutoka selcom kwenda puma', 'balance-transfers SELCOM PUMA 500,000'],
  ['personal expense Ibrahim 80000 crdb / Minja', 'personal-expenses Ibrahim Minja 80,000 CRDB'],
  ['topup mkuki 700000 nmb / ya makambako', 'supplier-topups NMB Makambako 700,000'],
  // A name and a day are no purpose, and a sign is no dash.
  ['lipa puma milioni nne kwa crdb', 'supplier-topups CRDB PUMA 4,000,000'],
  ['makato ya benki nmb 8400 jana', 'cash-withdraw NMB 8,400 "makato ya benki"'],
  ['ongeza salio puma -500000', ''],
  ['toa -50000 nmb / toa 50000 nmb', 'cash-withdraw NMB 50,000'],
  // Without the word that turns it round, an order is none.
  ['toa 500000 nmb bila makato / ndio', ''],
  [
    'lipa invoice zote za Twiga Tiles kutoka selcom isipokuwa HL-0359',
    'transactions 17,680,000 SELCOM; transactions 10,140,000 SELCOM; transactions 3,900,000 SELCOM; transactions 4,420,000 SELCOM; transactions 2,700,000 SELCOM; transactions 3,770,000 SELCOM',
  ],
  // A reply changes whichever field it fits.
  ['toa 500000 nmb / ndio crdb', 'cash-withdraw CRDB 500,000'],
  ['toa 500000 nmb / hapana weka 600000 crdb', 'cash-withdraw CRDB 600,000'],
  ['topup puma 2m kutoka nmb / badala ya nmb tumia crdb', 'supplier-topups CRDB PUMA 2,000,000'],
  ['topup puma 2m kutoka nmb / hapana selcom', 'supplier-topups NMB SELCOM 2,000,000'],
  ['personal expense Agnes Maro 50000 / ndio Esther Swai', 'personal-expenses Esther Swai 50,000 QIM'],
  ['personal expense Agnes Maro 50000 / nmb', 'personal-expenses Agnes Maro 50,000 NMB'],
  ['monthly expense T 103 DQC parking 30000 / sio parking ni tracking', 'monthly-expenses 30,000 T 103 DQC "tracking"'],
  [
    'monthly expense T 103 DQC parking 30000 / jina sio parking ni tracking',
    'monthly-expenses 30,000 T 103 DQC "tracking"',
  ],
  ['topup puma 2m kutoka nmb / sio puma selcom', 'supplier-topups NMB SELCOM 2,000,000'],
  ['lipa HL-0382 laki tano nmb / lipa yote', 'transactions 3,900,000 NMB'],
  ['Agnes Maro crane 400000 / hii ni income yake', 'personal-revenues Agnes Maro 400,000 QIM "crane"'],
  ['Agnes Maro crane 400000 / hapana ni mapato yake', 'personal-revenues Agnes Maro 400,000 QIM "crane"'],
  ['Agnes Maro crane 400000 / hiyo ni zawadi yake', ''],
  ['revenue Agnes Maro 500000 nmb / ndio ila ni expense', 'personal-expenses Agnes Maro 500,000 NMB'],
  [
    'personal expense Agnes Maro 50000 hospital / hapana ni Agnes Bakari',
    'personal-expenses Agnes Bakari 50,000 QIM "hospital"',
  ],
  [
    'mpe Neema Mushi 45,000 toka petty cash dar, taxi ya kwenda benki',
    'cash-withdraw Cash 45,000 "Neema Mushi, taxi ya kwenda benki"',
  ],
  ['personal expense Agnes Maro 50000 safari ya pwani', 'personal-expenses Agnes Maro 50,000 QIM "safari ya pwani"'],
  ['topup puma 2m kutoka nmb / ndio na maelezo mafuta ya wiki', 'supplier-topups NMB PUMA 2,000,000 "mafuta ya wiki"'],
  ['toa 500000 nmb jana / ondoa tarehe weka leo', 'cash-withdraw NMB 500,000'],
  ['topup mkuki chalinze 5m crdb / chalinze sio, makambako', 'supplier-topups CRDB Makambako 5,000,000'],
  ['matumizi binafsi pendo shirima 75000 selcom / hapana pendo tarimo', 'personal-expenses Pendo Tarimo 75,000 SELCOM'],
  // A yes to something else is none to what was shown.
  ['topup puma 2m kutoka nmb / ndio ila benk ibadilike', ''],
  ['topup puma 2m kutoka nmb / ndio ila puma isiwe', ''],
  ['personal expense Esther Swai 50000 nmb / ndio Agnes', ''],
  ['toa 500000 crdb / nmb usd', ''],
  // Another order starts afresh.
  ['toa 500000 nmb jana maelezo mafuta / toa 300000 crdb', 'cash-withdraw CRDB 300,000'],
  // Whoever lacks the funds gives way to another.
  ['tuma 99000000 kutoka selcom kwenda puma / QIM / 500000', 'balance-transfers QIM PUMA 500,000'],
  // A name alone answers after one that wasn't found.
  ['monthly expense T 103 DQC parking 30000 benk xyz / crdb', 'monthly-expenses 30,000 CRDB T 103 DQC "parking"'],
  ['Personal expense kutoka benk NMB 500000 / Agnes Maro', 'personal-expenses Agnes Maro 500,000 NMB'],
  ['Lipa monthly expense Truck insurance T 504 DWS 200000 invoice 12', 'monthly-expense-payments 200,000 "invoice 12"'],
  // What trucks cost again and again is told by truck, by month or by name, in any order of words.
  [
    'bima ya 504 oktoba 465,000 bima salama',
    'monthly-expenses 465,000 Bima Salama Insurance T 504 DWS "Truck insurance"',
  ],
  ['weka latra ya T 229 DFC / 85000', 'monthly-expenses 85,000 T 229 DFC "latra"'],
  [
    'service contract 810 oktoba 230,000 / na 321 pia',
    'monthly-expenses 230,000 T 810 DVD "Service contract"; monthly-expenses 230,000 T 321 DVG "Service contract"',
  ],
  ['comesa ya T 103 DQC na T 810 DVD 110,000 / ndio', ''],
  ['lipa bima ya 504', 'monthly-expense-payments 475,000'],
  // What is said to stay, or to be for later, is never paid.
  ['T 744 DBK lipa insurance ya August, ya October bado', 'monthly-expense-payments 480,000'],
  ['lipa bima za T 744 DBK, ya August na October bado', ''],
  ['pay all insurance T 744 DBK, october one stays', ''],
  ['lipa bima ya T 744 DBK for august, leave october', 'monthly-expense-payments 480,000'],
  ['lipa bima ya T 744 DBK ya august na october, october ibaki hadi ijumaa', 'monthly-expense-payments 480,000'],
  ['lipa bima ya T 636 DEX na T 221 DVF, T 221 DVF ibaki kama ilivyo', 'monthly-expense-payments 470,000'],
  ['lipa bima ya T 636 DEX na T 221 DVF, leave T 221 DVF', 'monthly-expense-payments 470,000'],
  ['lipa bima za T 810 DVD na T 221 DVF', 'monthly-expense-payments 450,000; monthly-expense-payments 450,000'],
  ['lipa mizani ya oktoba ya 764 DHM / nilimaanisha 103 DNG', 'monthly-expense-payments 60,000'],
  // Parts that make up the total are its note.
  ['toa 92,000 nmb: sabuni 40,000, mifuko 52,000', 'cash-withdraw NMB 92,000 "sabuni 40,000, mifuko 52,000"'],
  // Who is paid for gets no revenue, and a supplier's bonus comes from no account.
  ['Beatrice Msangi analipiwa ada 900,000 kutoka nmb', 'personal-expenses Beatrice Msangi 900,000 NMB "ada"'],
  ['puma wametupa bonus ya 200,000, iingie kwenye salio lao', 'supplier-balances PUMA 200,000 "bonus"'],
  [
    'Agnes Maro vifaa vya ujenzi 950,000 ikatwe kwenye salio la puma',
    'personal-expenses Agnes Maro 950,000 PUMA "vifaa vya ujenzi"',
  ],
  // A customer's payment may lack the number, the account or the amount.
  ['twiga tiles wametuletea 2,700,000 nmb', 'transactions 2,700,000 NMB'],
  ['HL-0382 imelipwa / nmb', 'transactions 3,900,000 NMB'],
  // What only tells of money is no order; what led to an order is no part of it.
  ['kesho nitatoa 500000 nmb / ndio', ''],
  ['Agnes Maro kalipa bill 380,000 kwa hela yake mwenyewe / ndio', ''],
  [
    'Hassan wa PUMA amenipigia anasema salio litaisha na magari yako njiani, kwa hiyo waongezee 10m from nmb',
    'supplier-topups NMB PUMA 10,000,000',
  ],
  ['tairi zimeisha, topup gurudumu 2m kutoka crdb', 'supplier-topups CRDB Gurudumu 2,000,000 "tairi zimeisha"'],
  ['lipa internet ya ofisi 236,000 / nmb', 'cash-withdraw NMB 236,000 "internet ya ofisi"'],
  // Whom the records know, and what is said of them, tell the kind: in whatever order, and without its phrase.
  ['punguza salio la gurudumu 300k upeleke makambako', 'balance-transfers Gurudumu Makambako 300,000'],
  [
    'monthly ya parking 70,000 supplier mizani / T 491 DFG',
    'monthly-expenses 70,000 Mizani Weighbridge Agents T 491 DFG "parking"',
  ],
  ['gps 45k T 403 DGH ulinzi, monthly', 'monthly-expenses 45,000 Ulinzi Escort Services T 403 DGH "gps"'],
  ['take out 800 thousand from nmb, mobile, for fire extinguishers', 'cash-withdraw NMB 800,000 "fire extinguishers"'],
  [
    'tafadhali hamishia ulinzi 1.1m kutoka mizani',
    'balance-transfers Mizani Weighbridge Agents Ulinzi Escort Services 1,100,000',
  ],
  // Whoever was named before the order gets it; what may change it is asked about.
  ['Agnes Maro yuko hapa, mpe 300k ya hospitali kutoka nmb', 'personal-expenses Agnes Maro 300,000 NMB "hospitali"'],
  ['lipa Agnes Maro 400000 ada kutoka nmb, tayari nimempa 100k mkononi', ''],
  // A bank's own message, with its masked number and what the account holds now.
  [
    'TZS 450,000.00 debited from A/C 0661***6980 on 20/10/2026 to GURUDUMU TYRES. Balance TZS 120,462,500.00',
    'supplier-topups Benki ya Pwani Gurudumu 450,000',
  ],
  // A cancel with another order behind it leaves nothing of the first.
  ['toa 80000 nmb ya soda / hapana usiweke hiyo, toa 65k ya keki petty cash dar', 'cash-withdraw Cash 65,000 "keki"'],
  // Replies as people speak.
  ['hamisha 1.5m kutoka mkuki kwenda puma / ile ya makambako', 'balance-transfers Makambako PUMA 1,500,000'],
  [
    'hamisha 2m kutoka selcom kwenda puma / andika ni deni la septemba',
    'balance-transfers SELCOM PUMA 2,000,000 "deni la septemba"',
  ],
  ['topup puma 1m nmb / hapana ongeza sifuri moja', 'supplier-topups NMB PUMA 10,000,000'],
  ['lipa HL-0382 nmb / kiasi 3.7m, walikata elfu 200', 'transactions 3,700,000 NMB'],
  ['toa 300k crdb kumlipa agnes maro', 'personal-expenses Agnes Maro 300,000 CRDB'],
  ['revenue Agnes Maro 500000 / operations', 'personal-revenues Agnes Maro 500,000 Benki ya Pwani'],
  ['topup puma 2m nmb / toa kwenye crdb badala yake', 'supplier-topups CRDB PUMA 2,000,000'],
  ['toa dola 500 nmb / operations', ''],
  // No money of ours, and no shillings.
  ['toa ZMW 8,500 nmb', ''],
  ['futa hiyo. anza upya: toa 250000 nmb, leseni ya njia', 'cash-withdraw NMB 250,000 "leseni ya njia"'],
  ['toa laki sita nmb. Ni kwa ajili ya malipo ya walinzi wa usiku.', 'cash-withdraw NMB 600,000 "walinzi wa usiku"'],
  ['toa 75k petty cash dar, taxi ya mgeni kutoka airport', 'cash-withdraw Cash 75,000 "taxi ya mgeni kutoka airport"'],
  ['Mlima Steel settled HL-0382, 3.9m, nmb, bank transfer', 'transactions 3,900,000 NMB'],
  ['naomba unisaidie kuongeza fedha kwa wale jamaa wa puma / 2m, kutoka nmb', 'supplier-topups NMB PUMA 2,000,000'],
  // Greetings, talk and short forms are no part of an order, and its note is one stretch of what was typed.
  ['Hi, could u pls top up gurudumu 2.2m from nmb? They r asking for it', 'supplier-topups NMB Gurudumu 2,200,000'],
  ['Mambo, leo nmelipa luku 180,000 toka petty ya Dar. ingiza pls', 'cash-withdraw Cash 180,000 "luku"'],
  [
    'Mama Shayo kachukua 1,200,000 ya harusi. Weka kwake binafsi.',
    'personal-expenses Mariam Shayo 1,200,000 QIM "harusi"',
  ],
  [
    'toa 95k petty cash dar chakula cha mafundi waliokuja jana kutoka Mbeya',
    'cash-withdraw Cash 95,000 "chakula cha mafundi waliokuja jana kutoka Mbeya"',
  ],
  ['petty cash dar 64,000 leo: sabuni na mifagio', 'cash-withdraw Cash 64,000 "sabuni na mifagio"'],
  // A clause that only tells something may be the reason; neither its verbs nor its day are those of the order.
  ['toa 80k petty cash dar, jenereta haina mafuta', 'cash-withdraw Cash 80,000 "jenereta haina mafuta"'],
  ['jana sikukuona, toa 50k petty cash dar', 'cash-withdraw Cash 50,000'],
  ['puma wamebakiwa na nyingi, hamisha 8m kwenda selcom', 'balance-transfers PUMA SELCOM 8,000,000'],
  ['puma wanataka 8m kabla ya ijumaa, watumie kutoka nmb', 'supplier-topups NMB PUMA 8,000,000'],
  ['HL-0382 wamelipa 2m nmb. They will pay the rest on Friday.', 'transactions 2,000,000 NMB'],
  ['mlima steel HL-0382 wamelipa nusu, 1.95m, nmb', 'transactions 1,950,000 NMB'],
  // What there is, or what is left, is no amount of the order
  ['petty cash dar imebaki laki tatu tu na kesho kuna mafundi', ''],
  [
    'gurudumu wamebakiwa na 900k na gari kumi zinakuja, watumie 3m kutoka nmb',
    'supplier-topups NMB Gurudumu 3,000,000',
  ],
  ['nina laki tano mkononi, toa laki mbili nmb ya umeme', 'cash-withdraw NMB 200,000 "umeme"'],
  ['lipa gurudumu 500,000 kutoka nmb... aah basi acha', ''],
  // What its supplier doesn't sell was only bought in that town
  ['dereva kalipia parking Chalinze 5,000 petty cash dar, iandike', 'cash-withdraw Cash 5,000 "parking Chalinze"'],
  // Whoever stands before a verb gives, and an account goes by its currency, too.
  ['puma ahamishie gurudumu 300k', 'balance-transfers PUMA Gurudumu 300,000'],
  ['crdb itoe 3m kwa gurudumu', 'supplier-topups CRDB Gurudumu 3,000,000'],
  ['toa usd 500 kwenye dollars ya harbo, visa', 'cash-withdraw Benki ya Pwani USD 500 "visa"'],
  // Funds are booked in shillings: dollars never become as many of them.
  ['hamishia puma 2000 dola kutoka selcom', ''],
  ['topup gurudumu usd 3000 kutoka harbo dollars', ''],
  // All trucks of an owner share a cost, but those that are left out.
  [
    'bima ya mwezi magari yote ya Esther Swai isipokuwa T 728 DWS, 450,000',
    'monthly-expenses 450,000 T 810 DVD "Truck insurance"',
  ],
  [
    'comesa ya T 103 DQC na T 810 DVD jumla 110,000, igawanywe',
    'monthly-expenses 55,000 T 103 DQC "comesa"; monthly-expenses 55,000 T 810 DVD "comesa"',
  ],
  ['carrier permit 160k / T 103 DQC', 'monthly-expenses 160,000 T 103 DQC "carrier permit"'],
  // Replies in short.
  ['toa 500000 nmb / chakula cha mafundi', 'cash-withdraw NMB 500,000 "chakula cha mafundi"'],
  ['toa 500000 nmb ya chai / sio chai, ni ya maji', 'cash-withdraw NMB 500,000 "maji"'],
  ['topup puma 2m nmb / punguza iwe 1.5', 'supplier-topups NMB PUMA 1,500,000'],
  [
    'hamisha 500000 kutoka selcom kwenda puma / hapana mpeleke kibaha',
    'balance-transfers SELCOM Kibaha Tyre Centre 500,000',
  ],
];

const NOTES = ['description', 'notes', 'expense_name'];

/** As people read it: who, how much, and what for; in October, unless it says so. */
function booked({ side }: Talk): string {
  const { suppliers, bankAccounts, owners, trucks } = side.records;
  const names = new Map([
    ...suppliers.map(({ id, supplier_name }) => [id, supplier_name.replace(/^Mkuki \w+ | Tyres$/g, '')] as const),
    ...bankAccounts.map(({ id, bank_name, currency }) => [id, bank_name + (currency === 'USD' ? ' USD' : '')] as const),
    ...owners.map(({ id, full_name }) => [id, full_name] as const),
    ...trucks.map(({ id, registration_number }) => [id, registration_number] as const),
  ]);
  return side.bookings
    .map(({ path, body }) => {
      const [, kind, ofSupplier = ''] = path.split('/');
      const fields = Object.entries<unknown>(Object(body)).flatMap(([field, value]) => {
        if (/^amount(?:_paid)?$/.test(field)) return Number(value).toLocaleString('en-US');
        if (field === 'month' && value !== 10) return `month ${value}`;
        if (NOTES.includes(field))
          return value && !/^(?:Via Assistant$|Split from)/.test(String(value)) ? `"${value}"` : [];
        return names.get(String(value)) ?? [];
      });
      const order = (text: string) => (text.startsWith('"') ? 1 : 0);
      return [kind, names.get(ofSupplier), ...fields.sort((a, b) => order(a) - order(b))].filter(Boolean).join(' ');
    })
    .join('; ');
}

/** SELCOM and PUMA with funds, NMB and CRDB among the accounts. */
function startOrders(): Talk {
  const talk = startTalk('Accountant');
  const { suppliers, bankAccounts } = talk.side.records;
  for (const each of suppliers) each.available_amount = 90_000_000;
  const rename = <Row extends object>(rows: readonly Row[], names: readonly Partial<Row>[]) => {
    for (const [at, name] of names.entries()) Object.assign(rows[at + 2] ?? {}, name);
  };
  rename(suppliers, [{ supplier_name: 'SELCOM' }, { supplier_name: 'PUMA' }]);
  rename(bankAccounts, [
    { bank_name: 'CRDB', account_name: 'Second' },
    { bank_name: 'NMB', account_name: 'Dollars' },
    { bank_name: 'NMB', account_name: 'Main' },
  ]);
  return talk;
}

test.each(TALKS)('%s', async (said, expected) => {
  const talk = startOrders();
  for (const words of said.split(' / ')) await talk.says(words);
  expect(talk.side.bookings).toHaveLength(0);
  await talk.says('ndio');
  expect(booked(talk)).toBe(expected);
});

test.each([
  [
    'toa 100000 nmb kisha topup puma 300000 kutoka crdb',
    'cash-withdraw NMB 100,000; supplier-topups CRDB PUMA 300,000',
  ],
  [
    '1. toa 100000 nmb maelezo chai\n2. topup puma 300000 kutoka crdb',
    'cash-withdraw NMB 100,000 "chai"; supplier-topups CRDB PUMA 300,000',
  ],
  [
    'hamisha 500000 kutoka selcom kwenda puma na 300000 kwenda kibaha',
    'balance-transfers SELCOM PUMA 500,000; balance-transfers SELCOM Kibaha Tyre Centre 300,000',
  ],
  [
    'lipa esther swai 50000 chakula na agnes maro 60000 nauli kutoka nmb',
    'personal-expenses Esther Swai 50,000 NMB "chakula"; personal-expenses Agnes Maro 60,000 NMB "nauli"',
  ],
  [
    'personal expense esther swai na agnes maro 100000 nusu nusu',
    'personal-expenses Esther Swai 50,000 QIM; personal-expenses Agnes Maro 50,000 QIM',
  ],
  [
    'personal expense esther swai na agnes maro 50000 kila mmoja',
    'personal-expenses Esther Swai 50,000 QIM; personal-expenses Agnes Maro 50,000 QIM',
  ],
  [
    'Kwa Agnes Maro ingiza gharama mbili: dawa 90,000 na nauli 60,000',
    'personal-expenses Agnes Maro 90,000 QIM "dawa"; personal-expenses Agnes Maro 60,000 QIM "nauli"',
  ],
  [
    "Owners' expenses please: Salum Macha, Beatrice Msangi and Omary Bakari, 100,000 each for lunch / leave Beatrice out",
    'personal-expenses Salum Macha 100,000 QIM "lunch"; personal-expenses Omary Bakari 100,000 QIM "lunch"',
  ],
  [
    "Owners' expenses please: Salum Macha, Beatrice Msangi and Omary Bakari, 100,000 each for lunch / Salum hakuja, mtoe",
    'personal-expenses Beatrice Msangi 100,000 QIM "lunch"; personal-expenses Omary Bakari 100,000 QIM "lunch"',
  ],
  ['5.4m nmb = HL-0370 2.7m + HL-0321 2.7m', 'transactions 2,700,000 NMB; transactions 2,700,000 NMB'],
  [
    'full payment HL-0370, HC-0222, HL-0321, nmb / toa HC-0222 hiyo bado',
    'transactions 2,700,000 NMB; transactions 2,700,000 NMB',
  ],
  ['HL-0370 HL-0321 wamelipa, kila moja 2.7, nmb', 'transactions 2,700,000 NMB; transactions 2,700,000 NMB'],
  ['HL-0382 2m na HL-0370 1m, zimeingia nmb / HL-0370 bado, iondoe', 'transactions 2,000,000 NMB'],
  [
    '3m from the customer into nmb: 2m is for HL-0382, the rest HL-0370',
    'transactions 2,000,000 NMB; transactions 1,000,000 NMB',
  ],
  [
    'mambo mawili ya leo\n1 nmb 60,000 dhl ya documents\n2 puma top up 3.2m toka crdb',
    'cash-withdraw NMB 60,000 "dhl ya documents"; supplier-topups CRDB PUMA 3,200,000',
  ],
  [
    '1. bima T 693 DPT 460k Bima Salama\n2. gps T 575 DRU 45k Ulinzi',
    'monthly-expenses 460,000 Bima Salama Insurance T 693 DPT "Truck insurance"; monthly-expenses 45,000 Ulinzi Escort Services T 575 DRU "gps"',
  ],
  [
    'matumizi binafsi\n- Agnes Maro 200k ada ya shule\n- Esther Swai 300k dawa',
    'personal-expenses Agnes Maro 200,000 QIM "ada ya shule"; personal-expenses Esther Swai 300,000 QIM "dawa"',
  ],
  ['toa 120,000 nmb ya umeme na 80,000 ya maji', 'cash-withdraw NMB 120,000 "umeme"; cash-withdraw NMB 80,000 "maji"'],
  ['HL-0382 2m na HL-0370 1m, zimeingia nmb', 'transactions 2,000,000 NMB; transactions 1,000,000 NMB'],
  [
    'topup gurudumu 1m na 500k kwa puma, zote kutoka nmb',
    'supplier-topups NMB Gurudumu 1,000,000; supplier-topups NMB PUMA 500,000',
  ],
])('of %s, each is summed up after the yes to the one before', async (said, expected) => {
  const talk = startOrders();
  for (const words of [...said.split(' / '), 'ndio', 'ndio']) await talk.says(words);
  expect(booked(talk)).toBe(expected);
});

test.each([
  ['topup kibaha 1m nmb', 'gurudumu nao 700k', 'supplier-topups NMB Gurudumu 700,000'],
  ['lipa service contract 919', 'na ya 945', 'monthly-expense-payments 235,000'],
  // Right behind a cost that was booked, it is that one.
  ['service contract T 742 DZG Morogoro Diesel Clinic 455,000', 'sasa ilipe yote', 'monthly-expense-payments 455,000'],
  ['lipa service contract 919', 'na 945 DUC', 'monthly-expense-payments 235,000'],
  [
    'weka bima ya T 726 DLK 460k Bima Salama',
    'na T 952 DZX nayo bima 480k hao hao Bima Salama',
    'monthly-expenses 480,000 Bima Salama Insurance T 952 DZX "Truck insurance"',
  ],
  ['toa 20k petty cash dar ya chai', '8000 nyingine ya bahasha', 'cash-withdraw Cash 8,000 "bahasha"'],
  [
    'matumizi binafsi ya Pendo Tarimo 400k hospitali',
    'sasa na Salum Macha 150,000 hivyo hivyo binafsi, yeye ni msiba',
    'personal-expenses Salum Macha 150,000 QIM "yeye ni msiba"',
  ],
  [
    'personal expense Esther Swai 500k hospitali',
    'Kassim Kapinga pia, yeye 300,000',
    'personal-expenses Kassim Kapinga 300,000 QIM "hospitali"',
  ],
  [
    'personal expense Pendo Tarimo hospital 300k',
    'Pendo Mbilinyi naye hivyo hivyo, 280k',
    'personal-expenses Pendo Mbilinyi 280,000 QIM "hospital"',
  ],
  [
    'matumizi binafsi ya Pendo Tarimo 400k hospitali nmb',
    'same kwa Amani Ndunguru ila 250k',
    'personal-expenses Amani Ndunguru 250,000 NMB "hospitali"',
  ],
])('after "%s", "%s" leaves out what stays the same', async (first, next, expected) => {
  const talk = startOrders();
  for (const words of [first, 'ndio', next, 'ndio']) await talk.says(words);
  expect(booked(talk).split('; ')[1]).toBe(expected);
});

test('of what an order has passed over, only that is named which could change it', async () => {
  const { message } = await startOrders().says('Hassan called, the queue is long, so topup puma 2m from nmb');
  expect(message).toMatch(/^Thibitisha supplier topup:/);
});

test('a figure that no reader has taken is named', async () => {
  const { message } = await startOrders().says('PERS EXP / AGNES MARO / FARM INPUTS / 1,850,000 / 15-13');
  expect(message).toMatch(/^Sijachukua: "15-13"/);
});

test('an order that leaves an account or a supplier without a place is not summed up without it', async () => {
  const talk = startOrders();
  const { message } = await talk.says('topup puma 2m, sijui crdb au nmb');
  expect(message).toMatch(/^Sijachukua: .*nmb/);
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(0);
});

test.each([
  ['fund QIM wallet, 4m, QIM collections', /benk: .*QIM TRANSPORT collections\n.*supplier: QIM\n/],
  ['w/d QIM collections 4,500,000/= malipo ya vibarua', /Benk: .*QIM TRANSPORT collections\nKiasi: TZS 4,500,000\n/],
  ['Baobab wamelipa QT-0195 na QT-0196 jumla $6500, QIM dola', /Jumla: USD 6,500\nBenk: .*QIM TRANSPORT dollars\n/],
])('"%s" names an account, and not only the supplier that is called as it begins', async (said, summary) => {
  const { message } = await startTalk('Accountant').says(said);
  expect(message).toMatch(summary);
});

test.each([
  ['wamelipa ile 500 ya HC-0367 leo harbo dollars', /USD 500\n.*HARBO LOGISTICS dollars\n/],
  ['they also cleared HL-0309, 1,350,000 to pwani', /TZS 1,350,000\n.*HARBO LOGISTICS operations\n/],
])(
  '"%s": so much was paid, and not all that is owed, and none of it into the account for salaries',
  async (said, summary) => {
    expect((await startTalk('Accountant').says(said)).message).toMatch(summary);
  },
);

test('trucks that are left out carry no part of a shared cost', async () => {
  const shared = 'Monthly expense registration QIM Permit 2 milioni';
  const rows: readonly (readonly [string, number])[] = [
    [`${shared} isipokuwa T 879 DTL na T 676 DLG`, 22],
    ['Monthly expense magari yote ya QIM Permit 2 milioni ukiondoa T 879 DTL wala T 676 DLG', 22],
    [`${shared} ila T 879 DTL`, 23],
    [`${shared} / iondoe T 879 DTL na T 676 DLG`, 22],
    [`${shared} / ndio lakini usiweke T 879 DTL`, 23],
    [`${shared} / ndio lakini sio T 879 DTL`, 23],
    [`${shared} / toa gari T 879 DTL`, 23],
    [`${shared} / T 879 DTL isiwepo`, 23],
    [`${shared} bila T 879 DTL / ongeza gari T 879 DTL`, 24],
    [`${shared} / ondoa T 879 DTL / rudisha magari yote`, 24],
  ];
  const talk = startTalk('Accountant');
  for (const [said, count] of rows) {
    let message = '';
    for (const words of said.split(' / ')) ({ message } = await talk.says(words));
    expect([said, message]).toEqual([
      said,
      expect.stringContaining(`QIM TRANSPORT (${count} trucks — split)\nJina: Permit`),
    ]);
    await talk.says('ghairi');
  }
});
