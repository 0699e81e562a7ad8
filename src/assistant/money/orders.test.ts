import { startTalk, type Talk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
});

/** The user's messages, separated by " / ", and what the next yes books. Empty if it books nothing. */
const TALKS: readonly (readonly [string, string])[] = [
  // Orders in the usual words
  ['toa 500000 nmb', 'cash-withdraw NMB 500,000'],
  ['toa dola 500 kutoka nmb', 'cash-withdraw NMB USD 500'],
  ['toa dola 500 / nmb', 'cash-withdraw NMB USD 500'],
  ['toa 50000 harbo carriers closed', ''],
  // If the named source is unknown, nobody else pays instead.
  ['ongeza salio puma 400000 kutoka mlima steel', ''],
  // Trip costs are booked with the trip, not here.
  ['posho ya dereva T 103 DNG 350,000 petty cash dar', ''],
  ['nimempa dereva wa T 103 DNG 150,000 ya njia, nmb', ''],
  ['toa 350,000 petty cash dar / posho ya dereva T 103 DQC', ''],
  ['naomba utoe milioni moja nmb tafadhali', 'cash-withdraw NMB 1,000,000'],
  ['topup puma 2m kutoka nmb', 'supplier-topups NMB PUMA 2,000,000'],
  ['ongeza salio puma 400000 kutoka nmb', 'supplier-topups NMB PUMA 400,000'],
  ['ongeza salio puma 400000', 'supplier-balances PUMA 400,000'],
  ['tuma laki tano kutoka Gurudumu kwenda Mkuki Chalinze', 'balance-transfers Gurudumu Chalinze 500,000'],
  ['nataka kuhamisha 500000 kutoka selcom kwenda puma', 'balance-transfers SELCOM PUMA 500,000'],
  ['balance transfer puma 400000', 'balance-transfers QIM PUMA 400,000'],
  // Selcom gives this money, so we ask who gets it.
  ['transfer selcom balance 400000', ''],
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
  // "Total amount" is no note.
  ['balance transfer from selcom to puma total amount 750,000', 'balance-transfers SELCOM PUMA 750,000'],
  ['personal expense Agnes Maro total amount 50000', 'personal-expenses Agnes Maro 50,000 QIM'],
  // Unusual ways to say who pays and who receives. If nobody is named, we ask who pays.
  [
    'gurudumu wamelalamika, wapelekee 450000 kupitia nmb',
    'supplier-topups NMB Gurudumu 450,000 "gurudumu wamelalamika"',
  ],
  ['weka 700000 fundi kutoka nmb', 'supplier-topups NMB Fundi Truck Spares 700,000'],
  ['tuma 300000 gurudumu / nmb', 'supplier-topups NMB Gurudumu 300,000'],
  [
    'esther swai 500000 kiwanja / ameuza, ni mapato yake sio matumizi',
    'personal-revenues Esther Swai 500,000 QIM "kiwanja"',
  ],
  // Typing errors
  ['withdrw 500000 nmb', 'cash-withdraw NMB 500,000'],
  ['trasfer 250000 kutoka selcom kwenda puma', 'balance-transfers SELCOM PUMA 250,000'],
  // Two sentences, where the second one refers to the first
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
  // Unpaid truck costs that are in the books already
  ['Mizani ya T 103 DQC bado hatujalipa, lipa elfu sabini yote', 'monthly-expense-payments 70,000'],
  ['Lipa mizani ya T 816 DQV, ile ya 85,000 ambayo bado iko wazi', 'monthly-expense-payments 85,000'],
  // A cost of a truck doesn't top up the supplier.
  [
    'weka mizani ya T 617 DAR 75,000 kwa Mizani Weighbridge',
    'monthly-expenses 75,000 Mizani Weighbridge Agents T 617 DAR "mizani"',
  ],
  [
    'weka mizani ya T 617 DAR 75,000 kwa Mizani Weighbridge mwezi uliopita tarehe 20',
    'monthly-expenses month 9 75,000 Mizani Weighbridge Agents T 617 DAR "mizani"',
  ],
  // The purpose becomes the note, with plates and figures. Thanks and "quickly" don't.
  ['toa 180000 nmb kwa ajil ya intaneti', 'cash-withdraw NMB 180,000 "intaneti"'],
  ["top up Gurudumu's own supplier account with 4m from crdb", 'supplier-topups CRDB Gurudumu 4,000,000'],
  ['toa 500000 nmb kwa ajili ya matengenezo ya T 103 DQC', 'cash-withdraw NMB 500,000 "matengenezo ya T 103 DQC"'],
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
  // The note is a whole phrase, without the words around it.
  ['Agnes Maro personal expense 75000, nyama ya sikukuu', 'personal-expenses Agnes Maro 75,000 QIM "nyama ya sikukuu"'],
  [
    'Mwisho wa siku sasa, toa 70000 nmb nauli za vibarua',
    'cash-withdraw NMB 70,000 "Mwisho wa siku, nauli za vibarua"',
  ],
  [
    'toa 25000 nmb kwa ajili ya mahari... natania, ni ya matangazo',
    'cash-withdraw NMB 25,000 "mahari, natania, matangazo"',
  ],
  ['toa hela ya maua / 50000 / nmb', 'cash-withdraw NMB 50,000 "maua"'],
  // The words of the date don't become the note.
  ['toa 50000 nmb nauli / hapana, wiki iliyopita jumanne', 'cash-withdraw NMB 50,000 "nauli"'],
  [
    "toa 60000 nmb for the generator overhaul / it should read 'generator repair', not overhaul",
    'cash-withdraw NMB 60,000 "generator repair"',
  ],
  ['toa 120000 nmb, pole kwa usumbufu, ni ya kurekebisha mlango', 'cash-withdraw NMB 120,000 "kurekebisha mlango"'],
  // Verbs, dates and punctuation don't belong to the note.
  ['jana tulihamisha 260000 kutoka selcom kwenda puma, andika', 'balance-transfers SELCOM PUMA 260,000'],
  ['Uhamisho wa shilingi 1,350,000 kutoka selcom kwenda puma', 'balance-transfers SELCOM PUMA 1,350,000'],
  ['Agnes Maro personal expense 90,000 chakula', 'personal-expenses Agnes Maro 90,000 QIM "chakula"'],
  ['personal expense: agnes maro | 300k | likizo', 'personal-expenses Agnes Maro 300,000 QIM "likizo"'],
  ['toa laki mbili petty cash dar tarehe nane mwezi huu', 'cash-withdraw Cash 200,000'],
  // The purpose is kept while we ask which account is meant.
  ['toa 120k petty tdm lunch / tunduma', 'cash-withdraw Cash 120,000 "lunch"'],
  // Polite words, and words that only look like a question, an export or a search
  ['toa 500000 nmb / oh samahani ni 400000', 'cash-withdraw NMB 400,000'],
  ['36k petty cash dar, picha za passport', 'cash-withdraw Cash 36,000 "picha za passport"'],
  ['kufuli 3 za store elfu 42 / toa petty cash dar', 'cash-withdraw Cash 42,000 "kufuli 3 za store"'],
  ['Move 1m from Selcom over to Puma please.', 'balance-transfers SELCOM PUMA 1,000,000'],
  ['received 1.9m for invoice HL-0382 into nmb. Can you record it?', 'transactions 1,900,000 NMB'],
  [
    'jana nilitoa 55,000 petty cash dar ya chai nikasahau kuandika, iweke kwa tarehe ya jana',
    'cash-withdraw Cash 55,000 "chai"',
  ],
  // Corrections within a message, and incomplete names
  ['toa laki tatu hapana laki nne kutoka nmb', 'cash-withdraw NMB 400,000'],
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
  // An account never becomes part of the note.
  [
    'lipa supplier puma 500000 kwa benki ya pwani operations tairi 4 za T 229 DFC',
    'supplier-topups Benki ya Pwani PUMA 500,000 "tairi 4 za T 229 DFC"',
  ],
  ['revenue Agnes Maro 500000 pwani tzs rent october', ''],
  // Known names need no label, whatever the verb is.
  ['selcom ipe puma 300000', 'balance-transfers SELCOM PUMA 300,000'],
  ['toa 450,000 kwa selcom upeleke puma', 'balance-transfers SELCOM PUMA 450,000'],
  ['crdb > selcom 800k', 'supplier-topups CRDB SELCOM 800,000'],
  ['punguza 500k kwa selcom ongeza puma', 'balance-transfers SELCOM PUMA 500,000'],
  ['received 600000 from frank mtui into nmb', 'personal-revenues Frank Mtui 600,000 NMB'],
  ['mpe mariam 250000 kutoka nmb', 'personal-expenses Mariam Shayo 250,000 NMB'],
  ['hamsha 410000 kutka selcom kwnda puma', 'balance-transfers SELCOM PUMA 410,000'],
  // A supplier's funds come from an account, unless the user asks for a plain balance entry.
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
  ['0382 wamelipa 1.9m nmb', 'transactions 1,900,000 NMB'],
  ['0382 has been paid 500000 nmb', 'transactions 500,000 NMB'],
  ['pokea malipo ya 382 1900000 nmb', 'transactions 1,900,000 NMB'],
  ['lipa HL-0382 / lipa nusu nmb', 'transactions 1,950,000 NMB'],
  // An unpaid cost in the books is paid, not booked as a withdrawal.
  ['lipa weighbridge ya T 103 DQC 70000 kutoka nmb', 'monthly-expense-payments 70,000'],
  [
    'gawa parking 300000 kwa T 103 DQC na T 810 DVD / ondoa T 810 DVD / ongeza T 810 DVD',
    'monthly-expenses 150,000 T 103 DQC "parking"; monthly-expenses 150,000 T 810 DVD "parking"',
  ],
  // "Bado haijalipwa" (it hasn't been paid yet) means that the cost should be paid.
  ['Weighbridge ya T 103 DQC bado haijalipwa, lipa 70,000 yote', 'monthly-expense-payments 70,000'],
  // "Malori mawili" (two trucks) is clear only if the owner has exactly two.
  [
    'gps ya mwezi ya malori mawili ya Abdallah Athumani, 40,000 kila lori',
    'monthly-expenses 40,000 T 103 DQC "gps"; monthly-expenses 40,000 T 693 DPT "gps"',
  ],
  ['gps ya mwezi ya malori matatu ya Abdallah Athumani, 40,000 kila lori', ''],
  // Verbs and places that are only part of the purpose
  ['nmb cash withdrawal 120000, Lubumbashi office deposit', 'cash-withdraw NMB 120,000 "Lubumbashi office deposit"'],
  ['Agnes Maro earned 950,000 from trailer hire', 'personal-revenues Agnes Maro 950,000 QIM "trailer hire"'],
  ['35000 imetoka pety cash dar kulipia stempu', 'cash-withdraw Cash 35,000 "stempu"'],
  // The supplier whose balance is mentioned pays.
  [
    'Salio la Selcom ni kubwa mno, peleka 5m kati ya hizo kwa Puma',
    'balance-transfers SELCOM PUMA 5,000,000 "Salio la Selcom ni kubwa mno"',
  ],
  // "Fundi" (mechanic) doesn't mean the supplier Fundi Truck Spares.
  ['nimemlipa fundi laki moja kutoka petty cash / petty cash dar', 'cash-withdraw Cash 100,000 "fundi"'],
  ['lipa weighbridge ya T 103 DQC 70000', 'monthly-expense-payments 70,000'],
  // Everything that isn't a name becomes the purpose.
  ['nimempa dereva Juma 80000 ya chakula kutoka nmb', 'cash-withdraw NMB 80,000 "dereva Juma, chakula"'],
  ['kodi ya ofisi 800,000 imelipwa kutoka nmb jana', 'cash-withdraw NMB 800,000 "kodi ya ofisi"'],
  ['Ada ya shule ya mtoto wa Agnes Maro 1.8m', 'personal-expenses Agnes Maro 1,800,000 QIM "Ada ya shule ya mtoto"'],
  ['Agnes Maro amepokea kodi ya duka 900,000', 'personal-revenues Agnes Maro 900,000 QIM "kodi ya duka"'],
  ['parking ya mwezi huu T 103 DQC 30,000', 'monthly-expenses 30,000 T 103 DQC "parking"'],
  [
    'gharama ya mwezi mizani T 103 DQC 85000 / weighbridge subscription, Fundi Truck Spares',
    'monthly-expenses 85,000 Fundi Truck Spares T 103 DQC "weighbridge subscription"',
  ],
  // Payments that belong to other modules. Earlier questions don't change that.
  ['profit per truck / weka diesel 400000 kwa T 103 DQC', ''],
  ['jumla ya gharama 2026 na 2025 / weka 400000 kwa T 103 DQC', ''],
  ['Dizeli T 103 DQC lita 400 kwa 3,100 puma', ''],
  ['weka 370,000 kwenye nmb, mauzo ya matairi', ''],
  ['weka 65k ya keki petty cash dar', 'cash-withdraw Cash 65,000 "keki"'],
  ['lipa diesel ya T 355 DNJ 3,284,400 kutoka nmb', ''],
  ['mtumie Ulinzi 2.5m kutoka nmb', 'supplier-topups NMB Ulinzi Escort Services 2,500,000'],
  // Incomplete orders, with the answers to our questions
  ['nataka kutoa cash / petty cash tunduma / 70000 / kulipa vibarua', 'cash-withdraw Cash 70,000 "kulipa vibarua"'],
  ['ingiza personal revenue / Esther Swai / 550k nmb', 'personal-revenues Esther Swai 550,000 NMB'],
  ['Kopa Ridge settled HL-0382 into nmb', ''],
  ['Mlima Steel settled HL-0382 into nmb', 'transactions 3,900,000 NMB'],
  ['ongeza 1.8m puma / nmb', 'supplier-topups NMB PUMA 1,800,000'],
  // The kind of payment, its date or its reason are not taken for changes.
  [
    'petty cash dar 45,000 imetoka, kuosha magari ya ofisi, iandike kama cash withdraw',
    'cash-withdraw Cash 45,000 "kuosha magari ya ofisi"',
  ],
  ['weka withdraw ya jumapili: 95000 petty cash dar, mlinzi wa ziada', 'cash-withdraw Cash 95,000 "mlinzi wa ziada"'],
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
    'Sikiliza, yule mama Agnes Maro alinipigia simu, anahitaji laki nane za kodi ya nyumba, tumpe kutoka nmb, andika ni personal expense yake',
    'personal-expenses Agnes Maro 800,000 NMB "kodi ya nyumba"',
  ],
  ['kibaha watoe laki tisa kwa gurudumu', 'balance-transfers Kibaha Tyre Centre Gurudumu 900,000'],
  // Customers' payments that name the total or the trip
  ['HL-0382 wamelipa 2m tu kati ya 3.9, nmb', 'transactions 2,000,000 NMB'],
  ['Mlima Steel settled what was left on HL-0382, money is in nmb', 'transactions 3,900,000 NMB "money is in nmb"'],
  ['mlima steel wamelipa ile invoice ya mwanza T 379 DMG 3.9m, nmb', 'transactions 3,900,000 NMB "mwanza"'],
  ['mlima steel wamelipa ile invoice ya lusaka 3.9m, nmb', ''],
  // Money that somebody pays to the company is income.
  ['agnes maro amelipa 500000 nmb', 'personal-revenues Agnes Maro 500,000 NMB'],
  ['frank mtui ametupa laki sita, weka nmb', 'personal-revenues Frank Mtui 600,000 NMB'],
  ['wateja wamelipa 500000 nmb', ''],
  ['puma wamerudisha 300000 nmb', ''],
  ['lipa 1m nmb', ''],
  ['hamisha 300k puma kwenda nmb', ''],
  ['punguza salio la puma 500k', ''],
  ['HL-0370 mteja atalipa 500k nmb', ''],
  ['hatujalipa puma 500k kutoka nmb', ''],
  // Requests to undo a booking change nothing, whatever the verb's form.
  ['ile personal expense ya Agnes Maro 500000 ya jana ifutwe / ndio', ''],
  ['topup ya puma 800000 kutoka nmb ya leo irudishwe / ndio', ''],
  ["delete yesterday's transfer of 500000 from selcom to puma / ndio", ''],
  // The account named with a paid invoice has received the money.
  ['HL-0382 imelipwa crdb', 'transactions 3,900,000 CRDB'],
  ['QT-0381 imelipwa 2100 nmb', 'transactions 5,460,000 NMB USD'],
  ['Mlima Steel wamemalizia HL-0382 leo crdb', 'transactions 3,900,000 CRDB'],
  ['HL-0382 haijalipwa crdb', ''],
  ['invoice zilizolipwa leo crdb: HL-0382, HL-0370', 'transactions 3,900,000 CRDB'],
  // Rent received, and a cost for next month
  ['kodi ya duka la Agnes Maro 700000 imeingia', 'personal-revenues Agnes Maro 700,000 QIM "kodi ya duka"'],
  [
    'service contract ya mwezi ujao T 103 DQC 300000 monthly expense',
    'monthly-expenses month 11 300,000 T 103 DQC "service contract"',
  ],
  // Questions in between leave the draft as it is.
  ['topup puma 1.5m nmb / hii inatoka akaunti gani?', 'supplier-topups NMB PUMA 1,500,000'],
  ['toa 300k nmb / puma ina salio gani / ndio', 'cash-withdraw NMB 300,000'],
  ['toa 300k nmb / fungua trucks / ndio', 'cash-withdraw NMB 300,000'],
  ['toa 300k nmb / acha hiyo, toa 50000 crdb', 'cash-withdraw CRDB 50,000'],
  ['topup puma 2m / safari zilizo wazi / nmb', 'supplier-topups NMB PUMA 2,000,000'],
  ['toa 300k nmb / topup puma 2m crdb', 'supplier-topups CRDB PUMA 2,000,000'],
  // If a word remains unclear, we ask.
  ['kopesha puma 300000', ''],
  ['toa laki tano nmb usd', ''],
  ['personal expense Agnes Maro 330000 / On second thought, please cancel this request. Thank you.', ''],
  ['balance transfer puma 300000 bila vat', ''],
  [
    'monthly expense Permit T 103 DQC na T 810 DVD 60000 kila lori',
    'monthly-expenses 60,000 T 103 DQC "Permit"; monthly-expenses 60,000 T 810 DVD "Permit"',
  ],
  // If several meanings are possible, we ask until the user chooses one.
  ['puma 650000 selcom', ''],
  ['puma 650000 selcom / jana / kwenda puma', 'balance-transfers SELCOM PUMA 650,000'],
  ['balance transfer / selcom / puma / 500000', ''],
  ['balance transfer / selcom / puma / 500000 / kutoka selcom kwenda puma', 'balance-transfers SELCOM PUMA 500,000'],
  ['personal expense Ibrahim 80000 crdb / Minja', 'personal-expenses Ibrahim Minja 80,000 CRDB'],
  ['topup mkuki 700000 nmb / ya makambako', 'supplier-topups NMB Makambako 700,000'],
  // Names and dates are no purpose, and a minus is no dash.
  ['lipa puma milioni nne kwa crdb', 'supplier-topups CRDB PUMA 4,000,000'],
  ['makato ya benki nmb 8400 jana', 'cash-withdraw NMB 8,400 "makato ya benki"'],
  ['ongeza salio puma -500000', ''],
  ['toa -50000 nmb / toa 50000 nmb', 'cash-withdraw NMB 50,000'],
  // Words such as "bila" (without) and "isipokuwa" (except) are never ignored.
  ['toa 500000 nmb bila makato / ndio', ''],
  ['lipa invoice zote za Twiga Tiles kutoka selcom isipokuwa HL-0359 / ndio', 'transactions 17,680,000 SELCOM'],
  // A reply may change any field.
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
  ['personal expense Agnes Maro 50000 safari ya pwani', 'personal-expenses Agnes Maro 50,000 QIM "safari ya pwani"'],
  ['topup puma 2m kutoka nmb / ndio na maelezo mafuta ya wiki', 'supplier-topups NMB PUMA 2,000,000 "mafuta ya wiki"'],
  ['toa 500000 nmb jana / ondoa tarehe weka leo', 'cash-withdraw NMB 500,000'],
  ['topup mkuki chalinze 5m crdb / chalinze sio, makambako', 'supplier-topups CRDB Makambako 5,000,000'],
  ['matumizi binafsi pendo shirima 75000 selcom / hapana pendo tarimo', 'personal-expenses Pendo Tarimo 75,000 SELCOM'],
  // A yes that changes something doesn't confirm the old summary.
  ['topup puma 2m kutoka nmb / ndio ila benk ibadilike', ''],
  ['topup puma 2m kutoka nmb / ndio ila puma isiwe', ''],
  ['personal expense Esther Swai 50000 nmb / ndio Agnes', ''],
  ['toa 500000 crdb / nmb usd', ''],
  // A new order keeps nothing of the one before.
  ['toa 500000 nmb jana maelezo mafuta / toa 300000 crdb', 'cash-withdraw CRDB 300,000'],
  // If the funds are too low, the user can name another supplier.
  ['tuma 99000000 kutoka selcom kwenda puma / QIM / 500000', 'balance-transfers QIM PUMA 500,000'],
  // A name alone answers the question for a name.
  ['monthly expense T 103 DQC parking 30000 benk xyz / crdb', 'monthly-expenses 30,000 CRDB T 103 DQC "parking"'],
  ['Personal expense kutoka benk NMB 500000 / Agnes Maro', 'personal-expenses Agnes Maro 500,000 NMB'],
  ['Lipa monthly expense Truck insurance T 504 DWS 200000 invoice 12', 'monthly-expense-payments 200,000 "invoice 12"'],
  // Regular truck costs, in any order of words
  ['bima ya 504 oktoba 465,000 bima salama', 'monthly-expenses 465,000 Bima Salama Insurance T 504 DWS "bima"'],
  ['weka latra ya T 229 DFC / 85000', 'monthly-expenses 85,000 T 229 DFC "latra"'],
  [
    'service contract 810 oktoba 230,000 / na 321 pia',
    'monthly-expenses 230,000 T 810 DVD "service contract"; monthly-expenses 230,000 T 321 DVG "service contract"',
  ],
  ['comesa ya T 103 DQC na T 810 DVD 110,000 / ndio', ''],
  ['lipa bima ya 504', 'monthly-expense-payments 475,000'],
  ['lipa bima za T 810 DVD na T 221 DVF', 'monthly-expense-payments 450,000; monthly-expense-payments 450,000'],
  ['lipa mizani ya oktoba ya 764 DHM / nilimaanisha 103 DNG', 'monthly-expense-payments 60,000'],
  // Parts that add up to the total become the note.
  ['toa 92,000 nmb: sabuni 40,000, mifuko 52,000', 'cash-withdraw NMB 92,000 "sabuni 40,000, mifuko 52,000"'],
  // A fee paid for an owner is an expense. A supplier's bonus comes from no account.
  ['Beatrice Msangi analipiwa ada 900,000 kutoka nmb', 'personal-expenses Beatrice Msangi 900,000 NMB "ada"'],
  ['puma wametupa bonus ya 200,000, iingie kwenye salio lao', 'supplier-balances PUMA 200,000 "bonus"'],
  [
    'Agnes Maro vifaa vya ujenzi 950,000 ikatwe kwenye salio la puma',
    'personal-expenses Agnes Maro 950,000 PUMA "vifaa vya ujenzi"',
  ],
  // Customers' payments without a number, an account or an amount
  ['twiga tiles wametuletea 2,700,000 nmb', 'transactions 2,700,000 NMB'],
  ['HL-0382 imelipwa / nmb', 'transactions 3,900,000 NMB'],
  // Reports are no orders. An order within a longer story counts.
  ['kesho nitatoa 500000 nmb / ndio', ''],
  ['Agnes Maro kalipa bill 380,000 kwa hela yake mwenyewe / ndio', ''],
  [
    'Hassan wa PUMA amenipigia anasema salio litaisha na magari yako njiani, kwa hiyo waongezee 10m from nmb',
    'supplier-topups NMB PUMA 10,000,000 "Hassan wa PUMA amenipigia anasema salio litaisha na magari yako njiani"',
  ],
  ['tairi zimeisha, topup gurudumu 2m kutoka crdb', 'supplier-topups CRDB Gurudumu 2,000,000 "tairi zimeisha"'],
  ['lipa internet ya ofisi 236,000 / nmb', 'cash-withdraw NMB 236,000 "internet ya ofisi"'],
  // The names decide which kind of payment it is, in any order of words.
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
  // The name may come before the order. If the user has already paid a part, we ask.
  [
    'Agnes Maro yuko hapa, mpe 300k ya hospitali kutoka nmb',
    'personal-expenses Agnes Maro 300,000 NMB "hospitali, Agnes Maro yuko hapa"',
  ],
  ['lipa Agnes Maro 400000 ada kutoka nmb, tayari nimempa 100k mkononi', ''],
  // A bank's message with a masked account number and a balance
  [
    'TZS 450,000.00 debited from A/C 0661***6980 on 20/10/2026 to GURUDUMU TYRES. Balance TZS 120,462,500.00',
    'supplier-topups Benki ya Pwani Gurudumu 450,000',
  ],
  // A cancellation with a new order behind it
  ['toa 80000 nmb ya soda / hapana usiweke hiyo, toa 65k ya keki petty cash dar', 'cash-withdraw Cash 65,000 "keki"'],
  // Replies in everyday language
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
  // Amounts in kwacha are refused.
  ['toa ZMW 8,500 nmb', ''],
  ['futa hiyo. anza upya: toa 250000 nmb, leseni ya njia', 'cash-withdraw NMB 250,000 "leseni ya njia"'],
  ['toa laki sita nmb. Ni kwa ajili ya malipo ya walinzi wa usiku.', 'cash-withdraw NMB 600,000 "walinzi wa usiku"'],
  ['toa 75k petty cash dar, taxi ya mgeni kutoka airport', 'cash-withdraw Cash 75,000 "taxi ya mgeni kutoka airport"'],
  ['Mlima Steel settled HL-0382, 3.9m, nmb, bank transfer', 'transactions 3,900,000 NMB'],
  ['naomba unisaidie kuongeza fedha kwa wale jamaa wa puma / 2m, kutoka nmb', 'supplier-topups NMB PUMA 2,000,000'],
  // Greetings and abbreviations aren't part of the order. Other remarks become the note.
  [
    'Hi, could u pls top up gurudumu 2.2m from nmb? They r asking for it',
    'supplier-topups NMB Gurudumu 2,200,000 "They are asking for it"',
  ],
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
  // A remark may become the note. Its verbs and dates aren't those of the order.
  ['toa 80k petty cash dar, jenereta haina mafuta', 'cash-withdraw Cash 80,000 "jenereta haina mafuta"'],
  ['toa 50k petty cash dar, gari limekwama', 'cash-withdraw Cash 50,000 "gari limekwama"'],
  ['HL-0382 imelipwa 1m nmb qwerty asdf', 'transactions 1,000,000 NMB "qwerty asdf"'],
  ['toa 50k petty cash dar haikufanikiwa', ''],
  ['cheque ya HL-0382 ime bounce, 3.9m nmb', ''],
  ['topup ya jana ya puma ilikuwa 2m sio 3m, nmb', ''],
  // Orders with a condition are refused.
  ['toa 50k nmb chakula tu baada ya kuthibitishwa na boss', ''],
  ['toa 50k nmb chakula kama tulivyokubaliana', 'cash-withdraw NMB 50,000 "chakula kama tulivyokubaliana"'],
  // Dates and litres don't multiply the amount, and Jumanne (Tuesday) may be a person.
  [
    'T 103 DQC na T 810 DVD gps tarehe 5/10 kila moja 65,000',
    'monthly-expenses 65,000 T 103 DQC "gps"; monthly-expenses 65,000 T 810 DVD "gps"',
  ],
  ['toa petty cash dar maji lita 20 kwa 3000', 'cash-withdraw Cash 3,000 "maji lita 20"'],
  ['toa 61000 kutoka nmb kwa Jumanne dereva', 'cash-withdraw NMB 61,000 "Jumanne dereva"'],
  [
    'monthly expense T 103 DQC latra 120k mwezi wa tisa for the Tunduma office',
    'monthly-expenses month 9 120,000 T 103 DQC "latra" "the Tunduma office"',
  ],
  ['jana sikukuona, toa 50k petty cash dar', 'cash-withdraw Cash 50,000 "jana sikukuona"'],
  [
    'puma wamebakiwa na nyingi, hamisha 8m kwenda selcom',
    'balance-transfers PUMA SELCOM 8,000,000 "puma wamebakiwa na nyingi"',
  ],
  ['puma wanataka 8m kabla ya ijumaa, watumie kutoka nmb', 'supplier-topups NMB PUMA 8,000,000'],
  [
    'HL-0382 wamelipa 2m nmb. They will pay the rest on Friday.',
    'transactions 2,000,000 NMB "They will pay the rest on Friday"',
  ],
  ['mlima steel HL-0382 wamelipa nusu, 1.95m, nmb', 'transactions 1,950,000 NMB'],
  // The name before a verb pays. An account may be named by its currency.
  ['puma ahamishie gurudumu 300k', 'balance-transfers PUMA Gurudumu 300,000'],
  ['crdb itoe 3m kwa gurudumu', 'supplier-topups CRDB Gurudumu 3,000,000'],
  ['toa usd 500 kwenye dollars ya harbo, visa', 'cash-withdraw Benki ya Pwani USD 500 "visa"'],
  // Suppliers' funds are in shillings, so dollars are refused.
  ['hamishia puma 2000 dola kutoka selcom', ''],
  ['topup gurudumu usd 3000 kutoka harbo dollars', ''],
  // Costs shared among an owner's trucks, without those that are left out
  [
    'bima ya mwezi magari yote ya Esther Swai isipokuwa T 728 DWS, 450,000',
    'monthly-expenses 450,000 T 810 DVD "bima"',
  ],
  [
    'comesa ya T 103 DQC na T 810 DVD jumla 110,000, igawanywe',
    'monthly-expenses 55,000 T 103 DQC "comesa"; monthly-expenses 55,000 T 810 DVD "comesa"',
  ],
  // Monthly expenses are booked as unpaid. If the user says that one is paid, the note tells so.
  ['monthly expense T 103 DQC latra 120k, imelipwa', 'monthly-expenses 120,000 T 103 DQC "latra" "imelipwa"'],
  ['monthly expense T 103 DQC latra 120k, haijalipwa', 'monthly-expenses 120,000 T 103 DQC "latra" "haijalipwa"'],
  ['carrier permit 160k / T 103 DQC', 'monthly-expenses 160,000 T 103 DQC "carrier permit"'],
  // Short replies
  ['toa 500000 nmb / chakula cha mafundi', 'cash-withdraw NMB 500,000 "chakula cha mafundi"'],
  ['toa 500000 nmb ya chai / sio chai, ni ya maji', 'cash-withdraw NMB 500,000 "maji"'],
  ['topup puma 2m nmb / punguza iwe 1.5', 'supplier-topups NMB PUMA 1,500,000'],
  [
    'hamisha 500000 kutoka selcom kwenda puma / hapana mpeleke kibaha',
    'balance-transfers SELCOM Kibaha Tyre Centre 500,000',
  ],
];

const NOTES = ['description', 'notes', 'expense_name'];

/** What was booked: names, amount and purpose. The month is shown only if it isn't October. */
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

/** Renames some suppliers and accounts to SELCOM, PUMA, NMB and CRDB, and gives all suppliers enough funds. */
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
  ['HL-0382 2m na HL-0370 1m, zimeingia nmb / HL-0370 bado, iondoe', 'transactions 2,000,000 NMB'],
  ['toa 120,000 nmb ya umeme na 80,000 ya maji', 'cash-withdraw NMB 120,000 "umeme"; cash-withdraw NMB 80,000 "maji"'],
  ['HL-0382 2m na HL-0370 1m, zimeingia nmb', 'transactions 2,000,000 NMB; transactions 1,000,000 NMB'],
  [
    'Mlima Steel wamelipa HL-0382 2m nmb, na Tanganyika wamelipa HL-0370 1m crdb',
    'transactions 2,000,000 NMB; transactions 1,000,000 CRDB',
  ],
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
  ['lipa service contract 919', 'na 945 DUC', 'monthly-expense-payments 235,000'],
  ['toa 20k petty cash dar ya chai', '8000 nyingine ya bahasha', 'cash-withdraw Cash 8,000 "bahasha"'],
  [
    'matumizi binafsi ya Pendo Tarimo 400k hospitali',
    'sasa na Salum Macha 150,000 hivyo hivyo binafsi, yeye ni msiba',
    'personal-expenses Salum Macha 150,000 QIM "yeye ni msiba"',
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

test.each([
  ['topup Three Star 3000 Motors 450,000 nmb', 'supplier-topups NMB Three Star 3000 Motors 450,000'],
  ['topup Laki Tano Enterprises 700000 nmb', 'supplier-topups NMB Laki Tano Enterprises 700,000'],
  ['lipa Jumapili Hassan 50000 chakula nmb', 'personal-expenses Jumapili Hassan 50,000 NMB "chakula"'],
  // A word that begins a recorded name keeps its meaning elsewhere.
  ['lipa Agnes Maro 50000', 'personal-expenses Agnes Maro 50,000 QIM'],
  ['lipa weighbridge ya T 103 DQC 70000', 'monthly-expense-payments 70,000'],
  ['toa 50000 nmb kalamu tatu', 'cash-withdraw NMB 50,000 "kalamu tatu"'],
  ['toa 50000 nmb zawadi ya harusi', 'cash-withdraw NMB 50,000 "zawadi ya harusi"'],
  ['toa 50000 nmb safari ya Mbeya', 'cash-withdraw NMB 50,000 "safari ya Mbeya"'],
  ['lipa tatu 50000 nmb chakula', 'personal-expenses Tatu Kessy 50,000 NMB "chakula"'],
  ['toa 50000 nmb kwa tatu nauli', 'personal-expenses Tatu Kessy 50,000 NMB "nauli"'],
  ['toa 50000 nmb kwa said nauli', 'personal-expenses Said Mrema 50,000 NMB "nauli"'],
  ['safari mafuta 700000 nmb', 'supplier-topups NMB Safari Cargo 700,000 "mafuta"'],
  ['topup lipa 700000 nmb', 'supplier-topups NMB Lipa Logistics 700,000'],
  ['lipa Agnes Maro 50000 hospital selcom imekwama', 'personal-expenses Agnes Maro 50,000 SELCOM "hospital, imekwama"'],
])('"%s": names that are also words change no other order', async (said, expected) => {
  const talk = startOrders();
  const { suppliers, owners } = talk.side.records;
  Object.assign(suppliers[0] ?? {}, { supplier_name: 'Three Star 3000 Motors' });
  Object.assign(suppliers[1] ?? {}, { supplier_name: 'Laki Tano Enterprises' });
  Object.assign(suppliers[7] ?? {}, { supplier_name: 'Lipa Logistics' });
  Object.assign(suppliers[8] ?? {}, { supplier_name: 'Safari Cargo' });
  Object.assign(owners[0] ?? {}, { full_name: 'Jumapili Hassan' });
  Object.assign(owners[1] ?? {}, { full_name: 'Zawadi Mwezi' });
  Object.assign(owners[3] ?? {}, { full_name: 'Tatu Kessy' });
  Object.assign(owners[5] ?? {}, { full_name: 'Said Mrema' });
  await talk.says(said);
  await talk.says('ndio');
  expect(booked(talk)).toBe(expected);
});

test.each([
  ['toa laki nne nmb / sio NMB, CRDB, asante', 'toa laki nne nmb / sio NMB, CRDB'],
  ['topup puma 2m nmb / sio puma,  gurudumu', 'topup puma 2m nmb / sio puma, gurudumu'],
  ['toa\u00a050k\u00a0nmb ya\u00a0chai', 'toa 50k nmb ya chai'],
  ['topup puma 2m nmb \u{1f64f}\u{1f3fe} / kiasi 3m \u{1f44d}', 'topup puma 2m nmb / kiasi 3m'],
  ['• toa 50k nmb ya chai', 'toa 50k nmb ya chai'],
  ['"toa 50k nmb ya ibada ya shukrani"', 'toa 50k nmb ya ibada ya shukrani'],
])('%j books the same as "%s"', async (kindly, plainly) => {
  const bookings: string[] = [];
  for (const said of [kindly, plainly]) {
    const talk = startOrders();
    for (const words of [...said.split(' / '), 'ndio']) await talk.says(words);
    bookings.push(booked(talk));
  }
  expect(bookings[0]).toMatch(/NMB|CRDB/);
  expect(bookings[0]).toBe(bookings[1]);
});

test('what is told around an order stands in its note; where it has none, it is named back', async () => {
  const { message } = await startOrders().says('Hassan called, the queue is long, so topup puma 2m from nmb');
  expect(message).toContain('Maelezo: Hassan called, the queue is long');
  const invoice = await startOrders().says('tengeneza invoice ya T 977 DCF HC-0951 milioni 3.2 harbo carriers blabla');
  expect(invoice.message).toContain('Sijachukua: "blabla"');
});

test('an order that leaves an account or a supplier without a place is not summed up without it', async () => {
  const talk = startOrders();
  const { message } = await talk.says('topup puma 2m, sijui crdb au nmb');
  expect(message).toMatch(/^Sijachukua: .*nmb/);
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(0);
});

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
