/** The words and phrases for each meaning, in Swahili and English. */
export const MEANING_PHRASES = {
  // Subjects of a question.
  invoices:
    'invoicing, namba ya invoice, namba za invoice, invoice number, invoice numbers, invoice, invoices, inv, ' +
    'ankara, bill, bills, bili',
  orders: 'stock order, stock orders, order, orders, oda, agizo, maagizo, manunuzi',
  trips:
    'carry, carrying, hauling, kazi, trip, trips, safari, route, routes, mizigo, mzigo, cargo, load, loads, shipment, shipments, shehena',
  trucks:
    'chuma, vyuma, ndinga, my trucks, kichwa, vichwa, namba ya gari, namba za gari, namba ya lori, plate, plates, plate number, lori, malori, gari, ' +
    'magari, truck, trucks, lorry, lorries, vehicle, vehicles, fleet',
  trailers: 'trailer, trailers, trela, matrela, trella, tela, matela, tella',
  advance: 'advance, advances, salary advance',
  stock: 'stock, stocks, stoo, store, ghala, ghalani, godown, inventory, stoku',
  staff:
    'cheo, cheo cha, cheo chake, job title, mtumishi, watumishi, mwajiriwa, waajiriwa, worker, workers, personnel, mfanyakazi, wafanyakazi, employee, employees, staff',
  permanent: 'permanent, kudumu, wa kudumu',
  onContract: 'temporary contract, temporary contracts, on contract, contract staff, temporary, wa mkataba, mkataba',
  casual: 'casual, casuals, kibarua, vibarua, wa muda',
  joined:
    'wangapi wapya, kajiunga, wafanyakazi wapya, waajiriwa wapya, watumishi wapya, new staff, new employees, alijiunga, amejiunga, walijiunga, wamejiunga, waliojiunga, aliyejiunga, joined, hired, employed, joined us, alianza kazi, ameanza kazi, started work',
  suspended: 'suspended, suspension, on suspension',
  departments: 'idara, kila idara, department, departments',
  deducted: 'makato, deduction, deductions, deducted',
  loans: 'mkopo, mikopo, loan, loans',
  salaries:
    'mshahara mapema, mshahara wake mapema, mishahara yao mapema, mshahara wangu mapema, mshahara, mishahara, payslip, payslips, salary slip, salary, salaries, payroll, wages',
  gross: 'gross, gross salary, gross salaries, gross pay, ghafi, kabla ya makato, before deductions',
  transfers: 'hamisho, mahamisho, transfer, transfers, uhamisho, balance transfer, balance transfers',
  movements:
    'cash flow, cashflow, money in and out, ins and outs, muamala, miamala, transaction, transactions, movement, movements',
  fees:
    'ada, bank charge, bank charges, charge, charges, fee, fees, makato ya benki, bank fee, bank fees, ada ya benki, ' +
    'ada za benki',
  selcom: 'selcom',
  personal: 'personal, binafsi, personal expense, personal expenses, matumizi binafsi, matumizi yake binafsi',
  monthly:
    'service contract, service contracts, gharama za mwezi, matumizi ya mwezi, kila mwezi, za kila mwezi, monthly expense, monthly expenses, monthly, ' +
    'gharama za kila mwezi',
  requests: 'has asked for, asked for, asks for, asking for, waombaji, request, requests, requested, ombi, maombi',
  broken:
    'nini kilichotokea, nini kimetokea, kimetokea nini, nini kilitokea, what happened, in the workshop, kwenye workshop, pancha, puncture, punctured, break down, broke, imekufa, broke down, kwenye matengenezo, in repair, under repair, under maintenance, kwenye garage, kwenye gereji, ' +
    'inasumbua, linasumbua, zinasumbua, yanasumbua, ina shida, lina shida, zina shida, yana shida, tatizo, bovu, mabovu, ubovu, breakdown, breakdowns, broken, mbovu',
  companies:
    'makampuni, companies, both companies, kila kampuni, kwa kila kampuni, kwa kampuni, by company, per company, kampuni gani, kampuni ipi, ' +
    'kampuni zetu, which company, our companies, each company',
  kinds:
    'sehemu kubwa, brand, brands, make ya, model, models, modeli, muundo, mchanganuo, mchanganuo wa, breakdown by, aina gani, kwa aina, aina, by type, category, categories, types',
  papers: 'docs, doc, hati, nyaraka, document, documents, papers, makaratasi, kibali, vibali, permit, permits',
  licences: 'leseni, licence, licences, license, licenses, driving licence, driving licences, driving license',
  contracts: 'kontrakti, makontrakti, mikataba, contract, contracts, employment contract, employment contracts',
  nssf: 'nssf, michango ya nssf, makato ya nssf',
  guarantors: 'mdhamini, wadhamini, guarantor, guarantors, anamdhamini, amemdhamini, anayemdhamini',
  leave:
    'atakuwa likizo, watakuwa likizo, likizo, on leave, annual leave, sick leave, leave days, leave request, leave requests, siku za likizo',
  /** Costs of offices and yards. */
  rent: 'rent, the rent, office rent, yard rent, kodi, pango, kodi ya nyumba, kodi ya pango',
  office:
    'ofisi, office, gharama za ofisi, matumizi ya ofisi, matumizi ya yard, gharama za yard, office expenses, office costs, ' +
    'office bills',
  insurance: 'mabima, bima, insurances, insurance, insured',
  latra: 'latra',
  comesa: 'comesa',
  inspection:
    'ukaguzi wa magari, ukaguzi wa gari, kufanyiwa ukaguzi, inspection, inspection certificate, cheti cha ukaguzi',
  balance:
    'is left, are left, left over, have left, has left, left in, left on, left with, left to pay, remaining, remains, remain, salio, balance, balances, masalio, akiba',
  money: 'pesa, fedha, hela, money, funds',
  cash: 'cash position, mkononi, cash, taslimu',
  expenses:
    'money went on, went on, purchase, purchases, buy, bought, paying for, pay for, eat, eats, ate, burn, burned, burnt, matumizi, gharama, expense, expenses, cost, costs, spend, spent, spending, ' +
    'use, used, consume, consumed',
  income:
    'brought, brought in, bring, brings us, bring us, earn us, earned us, earned, earn, earns, bring in, brings in, business, biashara, mapato, income, revenue, mauzo, sales, ' +
    'turnover, kipato',
  profit:
    'gross profit, net profit, margin, margins, profit and loss, making money, make money, made money, baada ya matumizi, baada ya gharama, after expenses, after costs, ' +
    'faida, profit, profitable',
  loss: 'hasara, loss, losses, lose money',
  debt: 'owed, deni, madeni, debt, debts, outstanding',
  /** Customers who owe us money, listed one by one. */
  debtors: 'wadaiwa, wadeni, debtors, debtor',
  owed: "accounts receivable, receivable, owe, owes, owed to us, owe us, owes us, owing us, receivables, not paid us, hasnt paid, havent paid, hasn't paid, haven't paid",
  owing: 'accounts payable, payable, we owe, do we owe, payables, deni letu, madeni yetu, our debts, our debt',
  received:
    'came in, come in, coming in, has come in, came into, come into, coming into, went into, receipt, receipts, deposit, deposits, pay us, paid us, received, collected, makusanyo, ' +
    'malipo yaliyopokelewa',
  payments: 'risiti, stakabadhi, malipo, payment, payments',
  took: 'took, taken',
  /** Money that the company has paid to others. */
  paidOut:
    'kutoka kwetu, from us, we made to, made to, payments to, we gave, we paid, we have paid, we pay, did we pay, have we paid, paid to, ' +
    'pay to, get their money, got their money, get his money, got his money, wamepata hela yao, wamepata pesa yao, ' +
    'amepata hela yake, amepata pesa yake',
  /** The trip that is under way. */
  thisTrip: 'safari hii, trip hii, this trip, current trip, safari ya sasa',
  report:
    'biashara ikoje, biashara iko vipi, how is business, how are we doing, what is going on with, going on, performance, perform, performing, position, tatizo lolote, matatizo yoyote, any problem, any problems, the position with, report, ripoti, hali, status, ' +
    'taarifa, habari za, habari ya, summary, muhtasari, maendeleo',
  statement: 'ledger, ledgers, statement, statements, statment',
  contact:
    'its number, namba gani, kuwasiliana naye, wa kuwasiliana naye, wa kuongea naye, wa kuongea nae, mtu wa kuongea naye, mtu wa kuwasiliana, acc number, acc no, acc namba, namba ya acc, account number, account no, namba ya akaunti, namba ya account, akaunti namba, tawi, branch, swift, swift code, email za, emails za, email ya, email yake, email zao, email yao, email address, email addresses, vrn, namba ya, namba za, namba yake, namba yao, namba zao, namba zake, his number, her number, their number, ' +
    'contact person, mhusika, simu, phone, phone number, phone numbers, namba za simu, namba ya simu, ' +
    'number ya simu, contact, contacts, mawasiliano, email address, anwani, address, tin',
  call: 'piga simu, mpigie, call, nimpigie',
  /** Tasks, appointments and reminders. */
  tasks:
    'nina kazi gani, natakiwa kufanya, natakiwa kufanya nini, natakiwa nifanye nini, mkutano, mikutano, meetings, kazi yangu, kazi zangu, kazi za leo, kazi gani za leo, majukumu, majukumu yangu, vikumbusho, vikumbusho vyangu, miadi, my task, my tasks, task, tasks, ' +
    'my work, my day, to do, todo, todos, reminders, my reminders, appointment, appointments, i have anything, do i have anything',
  notices: 'notification, notifications, arifa, taarifa mpya, taarifa zangu mpya',
  offRoute:
    'nje ya njia, imetoka nje ya njia, zimetoka nje ya njia, nje ya barabara, off route, off the route, off its route, off their route, left its route, left the road',
  activity:
    'alifanya nini, amefanya nini, wamefanya nini, walifanya nini, nilifanya nini, nilichofanya, alichofanya, walichofanya, ' +
    'mabadiliko mangapi, do in the system, did in the system, done in the system',
  deleted: 'alifuta, amefuta, aliyefuta, waliofuta, walifuta, nilifuta, nimefuta, deleted, removed',
  added: 'aliongeza, ameongeza, aliyeongeza, walioongeza, waliongeza, niliongeza, nimeongeza, added',
  edited:
    'alibadilisha, amebadilisha, aliyebadilisha, walibadilisha, nilibadilisha, nimebadilisha, edited, corrected, ' +
    'who changed, someone changed, somebody changed',
  signedIn:
    'signed in, sign in, logged in, log in, ameingia kwenye mfumo, aliingia kwenye mfumo, wameingia kwenye mfumo, waliingia kwenye mfumo',
  roles: 'role, roles, role gani, user wa mfumo, watumiaji wa mfumo, watumiaji wote wa mfumo, users, vyeo vyao',
  /** Trucks and loads on the allocation board. */
  allocated:
    'allocation, allocation board, the board, on the board, kwenye board, allocated, kupangiwa, kupangiwa kazi, kupangiwa mzigo, kupangiwa mteja, zimepangiwa, imepangiwa',
  noCustomer: 'no customer, no customer given, without a customer, hazina mteja, haina mteja, bila mteja',
  cargoJobs: 'cargo job, cargo jobs, job, jobs, tani, tani ngapi, tonne, tonnes, ton, tons',
  perUnit: 'per tonne, per ton, per litre, per liter, a litre, a tonne, kwa tani, kwa lita, kwa lita moja',
  fitted: 'fitted, fitted on, imefungwa kwenye, zimefungwa kwenye',
  // People, companies and banks.
  customers: 'mteja, wateja, customer, customers, client, clients',
  suppliers:
    'station, stations, supplier wetu, wauzaji, muuzaji, wauza, muuza, mawakala, wakala, agents, agent, vendor, vendors, kituo, vituo, sheli, supplier, suppliers, msambazaji, wasambazaji',
  owners:
    'umiliki, umiliki wa, wamiliki wa magari, wamiliki wa malori, wamiliki wa gari, mwenye gari, mwenye lori, mwenye magari, ' +
    'mwenye malori, wenye gari, wenye magari, wenye malori, own, owns, owned, truck owner, truck owners, owner, ' +
    'owners, mmiliki, wamiliki',
  drivers: 'suka, masuka, wasuka, who drives, dereva, madereva, driver, drivers, driving, drives',
  banks:
    'benki, benk, bank, banks, hesabu za benki, hesabu ya benki, akaunti, account, accounts, bank account, ' +
    'bank accounts',
  // States of a record.
  unpaid:
    'nobody has paid, nobody paid, no one has paid, not been paid, not yet been paid, not yet paid, unpaid, not paid, hazijalipwa, haijalipwa, zisizolipwa, ngapi bado, bado ngapi, bado kulipwa, bila kulipwa, bila kulipa',
  paid: 'settled, cleared, paid',
  isOpen: 'wazi, zilizo wazi, yaliyo wazi, iliyo wazi, isiyofungwa, active',
  closed: 'close, finish, closed, completed, finished, zimekwisha, zilizokamilika, zimekamilika',
  /** Not finished yet. */
  waiting: 'haijakamilika, hazijakamilika, hayajakamilika, pending, waiting, awaiting',
  unapproved:
    'haijathibitishwa, hayajathibitishwa, hazijathibitishwa, not confirmed, not yet confirmed, unconfirmed, pending confirmation, nobody has answered, not answered, not been answered, not approved, unapproved, approval, for approval',
  approved: 'approved',
  rejected: 'rejected, declined, yaliyokataliwa, yamekataliwa, lililokataliwa, zilizokataliwa',
  half: 'part payment, part payments, part paid, short payment, short payments, short paid, nusu, half, partly, sehemu, part paid, partially',
  underWay:
    'on their way, on its way, on his way, out since, njiani, safarini, barabarani, on the road, on the way, under way, in transit, moving',
  /** On the way back. */
  returning: 'return, returning, return trip, return trips',
  late: 'late, delayed, overdue',
  standing: 'not moved, havent moved, not moving, have not moved, parked, stuck, stopped',
  began: 'unread, sijasoma, hazijasomwa, haijasomwa, started, began, new, mpya',
  noPhone: 'no phone, no phone number',
  noEmail: 'no email, no email address',
  noTin: 'no tin',
  inactive:
    'inactive, not active, hayako active, haiko active, haziko active, hazipo active, hayapo active, sio active, siyo active, ' +
    'hayatumiki, hazitumiki, haitumiki, hayafanyi kazi, hazifanyi kazi, haifanyi kazi',
  noDriver: 'driverless',
  noTrailer: 'trailerless',
  noTruck: 'truckless',
  noSupplier: 'supplierless',
  noTrip:
    "haven't done a single, haven't done any, haven't done a, haven't made a single, haven't made any, haven't made a, hasn't done any, hasn't done a, have not done any, have not made any, " +
    'tripless, not on a trip, not on trip, on no trip, hazipo safarini, hayapo safarini',
  noInvoice: 'unbilled, uninvoiced',
  crossed: 'crossed, crossed the border, cleared the border',
  /** Subjects that no record covers. No answer is better than one about something else. */
  other:
    'mwaka gani, mwaka upi, which year, what year, rais, rais wa, president, rafiki yangu, wenzetu, kampuni nyingine, makampuni mengine, competition, competitor, competitors, other companies, miaka mingapi, kama hii, kama hizi, kama hiyo, kama ile, mwisho kufika, ya mwisho kufika, ' +
    'la mwisho kufika, wa mwisho kufika, za mwisho kufika, last to arrive, ya kwanza, wa kwanza, la kwanza, ' +
    'the first, first trip, speed, kasi, kilomita, kilometa, km, kms, kilometres, kilometers',
  free:
    'doing nothing, bure, tupu, empty, free, available, idle, tayari kwa mzigo, hazina kazi, haina kazi, halina kazi, ' +
    'yanayosubiri mzigo, zinazosubiri mzigo',
  without:
    'apart from, other than, exclude, excludes, minus, less, isipokuwa, ispokuwa, kasoro, except, excluding, ukitoa, ukiacha, yasiyo, zisizo, lisilo, isiyo, asiye, wasio, ' +
    'hayana, hazina, haina, hana, hawana, halina, hayapo, hazipo, haipo, halipo, hawapo, hayupo, hayako, haziko, haiko, haliko, hawako, hayuko, without, bila',
  loading: 'loading',
  offloading: 'offloading, unloading',
  /** Loading is over. With `loading`, it is still going on. */
  loaded: 'loaded',
  offloaded: 'offloaded, unloaded',
  wentOut:
    'leave the, left the, leave our, left our, left for, left from, it left, that left, truck left, trucks left, departed, set off, issued, went out',
  withdrawals:
    'cash withdrawal, cash withdrawals, cash withdraws, ' +
    'withdraw ya, withdraw za, withdrawal, withdrawals, withdraws, withdraw zote, all withdraws, all withdrawals, withdraw zilizofanyika',
  // No list can answer these.
  untold:
    'hulipa haraka, wanaolipa haraka, analipa haraka, anayelipa haraka, pays quickly, pays fast, pay quickly, yao wenyewe, ' +
    'their own, barabara ya',
  /** "Anything", as in "who hasn't paid anything?" Asks who has no such record. */
  nothing: 'chochote, hata shilingi, hata shilingi moja, hata mara moja, anything, at all',
  topUps: 'top up, top ups, topup, topups, supplier topup, supplier topups, supplier top up, supplier top ups',
  made: 'raise, billed, made, created, raised',
  atBorder: 'foleni, queue, clearance, mpakani, border, border clearance, at the border, boda, mpaka',
  goingTo:
    'heading, heading back, heading to, za kwenda, ya kwenda, zinaenda, inaenda, linaenda, yanaenda, zinazoenda, ' +
    'inayoenda, yanayoenda, going to',
  comingFrom:
    'za kutoka, ya kutoka, zinatoka, inatoka, linatoka, yanatoka, zinazotoka, inayotoka, yanayotoka, coming from',
  notPosted: 'bila position, no position, stale',
  expired: 'expired',
  expiring: 'end, ends, ending, expire, expires, expiring, expiry, valid, hai',
  arrived: 'get there, got there, arrived, reached',
  notOffloaded: 'havent offloaded, not offloaded, not yet offloaded, bado kushusha',
  notArrived: 'not arrived, not yet arrived',
  least:
    'mbaya, mbaya zaidi, low, lower, smaller, rahisi, kidogo, kidogo zaidi, kidogo kabisa, chache, wachache, vichache, michache, machache, nafuu, cheapest, cheaper, chini kabisa, ya chini, wa chini, kwa udogo, fewest, dogo, ndogo, mdogo, ndogo kabisa, smallest, lowest, least',
  each:
    'group by, grouped by, group, kila, separately, kila moja, kila mmoja, kwa kila, each, every, ' +
    'per, mmoja mmoja, moja moja',
  most:
    'kupita kiasi, too much, high, higher, worst, urgent, biggest one, mara nyingi, mara nyingi zaidi, ranking, ranked, kwa ukubwa, ukubwa, kuanzia mkubwa, kuanzia kubwa, mengi, mengi zaidi, more, much, biggest first, highest first, largest first, zaidi, sana, nyingi, wengi, mingi, most, kubwa, kubwa kabisa, kubwa kuliko, bora, best, top, ghali, ' +
    'expensive, biggest, largest, highest, mkubwa',
  longest:
    'the longest, longest, slow, slower, slowest, inachelewesha, unachelewesha, unaochelewesha, kitambo, ya kitambo, za kitambo, sugu, zamani, zamani kabisa, muda mrefu, for long, a long time, long time, za zamani, ya zamani, oldest, siku nyingi',
  // Kinds of costs.
  diesel: 'wese, lita, litre, litres, liters, litre ngapi, diesel, mafuta, fuel, dizeli',
  tyres: 'tyre, tyres, tairi, matairi, tires',
  parking: 'parking, maegesho',
  toll: 'toll, tolls, road toll, gharama za barabara, road costs',
  repair: 'repair, repairs, matengenezo, ukarabati, garage, garages, gereji',
  spares: 'spare, spares, spare parts, vipuri, spea',
  escort: 'escort',
  allowance: 'driver allowance, driver allowances, posho ya dereva, posho za madereva, allowance, allowances, posho',
  or: 'au, or, ama',
  // Question words and measures.
  count:
    'zangapi, ngapi zangapi, mara ngapi, how many times, how often, ngapi, mangapi, wangapi, vingapi, mingapi, kingapi, how many, idadi, count, number of',
  /** Age or waiting time. */
  howLong:
    'siku, miezi mingapi, how long ago, how old, how old is it, aged, old is it, outstanding days, umri, age, aging, ageing, tangu lini, toka lini, since when, for how long, kwa muda gani, siku ngapi, muda gani, how long, how many days',
  /** Compares two or more. */
  compare:
    'compare, compared, comparison, kulinganisha, linganisha, ulinganishe, versus, vs, tofauti, tofauti ya, difference, ' +
    'difference between',
  /** Rose or fell since the period before. */
  changed: 'increase, increased, decrease, decreased, went up, gone up, went down, gone down, changed, trend',
  average: 'wastani, kwa wastani, wastani wa, average, on average, averages, avg, mean',
  /** Percentage of the total. */
  share:
    'what share, share, asilimia, asilimia ngapi, percent, percentage, what percentage, what percent, share of, sehemu gani ya',
  /** How many days something takes. */
  lasts: 'take, takes, taking, duration',
  days: 'which days, per day, by day, kwa kila siku',
  months:
    'mwezi gani, mwezi upi, mwezi ipi, miezi gani, miezi ipi, which month, which months, what month, by month, per month, ' +
    'each month, every month, month by month, mwezi kwa mwezi, kwa kila mwezi, kila mwezi ya, monthly trend',
  amount:
    'valuation, combined figure, figure, figures, milioni ngapi, laki ngapi, elfu ngapi, thamani, thamani yake, price, worth, shingapi, shngapi, thamani gani, thamani ya, kwa thamani, value, bei, kiasi, kiasi gani, ' +
    'how much, shilingi ngapi, bei gani, jumla, total, pesa ngapi, sh ngapi, amount',
  which: "kipi, what's, whats, gani, zipi, ipi, upi, yupi, lipi, yapi, wapi hao, which, what, nini",
  who: 'anaitwaje, wanaitwaje, anaitwa nani, nani, akina nani, kina nani, ni kina nani, who, whose, whom',
  records: 'data, records, rekodi, rows',
  details:
    'ya nini, za nini, la nini, sababu, sababu zao, sababu yake, reason, reasons, kwa ajili gani, kwa ajili ya nini, details, detail, maelezo',
  where:
    "miji, miji yao, cities, towns, eneo, maeneo, eneo gani, upande gani, whereabouts, nchi gani, mji gani, mkoa gani, which country, which town, stage gani, stage, hatua gani, sehemu gani, wapi, where, where's, wheres, location, mahali, iko wapi, yuko wapi, gps, position",
  when: 'saa ngapi, what time, tarehe gani, tarehe ngapi, tarehe ipi, siku gani, siku ipi, tarehe, which day, what day, what date, which date, lini, mpaka lini, hadi lini, when, until when',
  why: 'kwa nini, kwanini, why, mbona, sababu gani',
  last: 'last, most recent, mwisho, mara ya mwisho, last time, last paid, ya mwisho, latest',
  // What to do with the records.
  open:
    'rudi kwenye, turudi kwenye, back to, go back to, open, go to, take me to, find, search, nenda, twende, ' +
    'tafuta, nifungue',
  file: 'print, chapisha, export, download, pakua, nipatie faili, faili, file',
  mail: 'email, e-mail, mail, barua pepe, email me, send, send me, nitumie, tuma',
  whatsapp: 'whatsapp, whats app, wasap, watsap, wa.me',
  pay: 'pay',
  canPay:
    'za kutosha kulipa, ya kutosha kulipa, za kutosha, ya kutosha, zinatosha kulipa, zitatosha kulipa, enough money, enough to pay, naweza kulipa, ninaweza kulipa, tunaweza kulipa, can i pay, can we pay, salio linatosha, naweza lipa, ' +
    'tunaweza lipa',
  watch: 'angalia safari, trip watch',
  // Words that refer to something mentioned before.
  that:
    'yeye, that one, those, these, he, she, huyo, hiyo, hizo, hao, yake, yao, wake, zake, zao, lake, lao, wao, its, their, his, her, them, him, ' +
    'it, huyu, hii, hizi, ile, zile, yule, wale, hawa, they, hilo, hayo',
} as const;

export type Meaning = keyof typeof MEANING_PHRASES;

export function isMeaning(said: string): said is Meaning {
  return Object.hasOwn(MEANING_PHRASES, said);
}

/** Words that don't change a question. */
export const FILLER_PHRASES =
  "comes, come, sitting, side, upande wa, guys, our guys, on a call, on the phone, on the phone with, on a call with, the rest, rest, remaining ones, nje, road, nikiwajibu, kwenye mafaili, mafaili, kwenye file, across, across all, apart, meneja wa, manager wa, manager of, mhasibu wa, accountant of, mkurugenzi wa, kujua kama, ujue kama, kuona kama, uone kama, kuangalia kama, hii kampuni, kampuni hii, ziada, ya ziada, habari ya mchana, habari ya asubuhi, habari ya jioni, habari ya leo, habari ya kazi, add up, i think, i believe, i guess, sikiliza, sasa sikiliza, ebu, kila wiki, every week, kati yao, miongoni mwao, screen, skrini, stand, stands, dumu, dumu moja, debe, boksi, katoni, carton, piece, pieces, pcs, hewani, yupo hewani, kwenye laini, up there, over there, way, mzima, kwani, nimpitie, nipitie, nimwone, nimuone, true that, siku hiyo, siku hizo, siku hizi, siku moja, between, till, till now, kuwa, sahihi, at the moment, moment, am, i am, i'm, be quick, quick, quickly, question mark, just give me, got, have got, hmm, that's, that's a lot, useful, sorry, say, says, said, hear, heard, i hear, too, names, names of, name of, copy, module, books, kwenye books, anybody, anyone, somebody, eti, dah, duh, aya, poa, fresh, huwa, this morning, this afternoon, tonight, month, back, how is, how are, out, one more, thing, more thing, good, lot, a lot, done, add them up, lets see, combined, ambazo zina, line, posted, entered, kwao, kwake, kupitia, due, doing, making, make, day, days ago, mmoja, fupi, cheo, jingine, hiyohiyo, hapa ofisini, kuongea, naye, mwenyekiti, mkurugenzi, director, the boss, chairman, nchi, hesabu, same period, juu, on top, kazini, inabidi, acha, mara moja, hata mara moja, mwenye jina, mama, mzee, " +
  'kindly, possible, if possible, prepare, altogether, everybody, everyone, among, for the month, asks, she asks, he asks, ' +
  'yale, kile, pole, pole na kazi, kwa usumbufu, ukipata nafasi, kwa upande wa, kwa uhakika, ninahitaji, ' +
  'nilipenda, nina wasiwasi, siku hizo, mwanzo, mwanzo wa, mwanzoni, mwanzoni mwa, ' +
  'salam, salaam, salamu, shikamoo, marahaba, heshima, kule, kulee, hivyo, hivo, vile, mtu, mtu wa, yaani, hata, hata moja, hata mmoja, hata kidogo, ikiwezekana, registered, ' +
  'under, registered under, same, ones, other ones, the others, kwa ajili ya, sehemu ya, kila siku, kila saa, kila mara, ' +
  'kila wakati, every day, all the time, panga, panga kwa, sort, sorted, sort by, order by, asubuhi, mchana, jioni, usiku, ' +
  'nyie, ninyi, wao wenyewe, mwenzangu, wawili, kikao, kikao cha, meeting, for the meeting, will, zote mbili, ' +
  'hizo mbili, hao wawili, hawa wawili, pande zote, pande zote mbili, cheki, how come, kwenye list, ' +
  "how's, hows, muda, kampuni nzima, whole company, watu, lile, nitajie, taja, zitaje, been, halali, kitu, " +
  'kwa jumla, in total, on their account, on his account, net, baada ya makato, after deductions, both, everything, people, vitu, items, item, ' +
  'bidhaa, vifaa, kweli, true, kama, whether, if, exactly, actually, really, hasa, haswa, kabisa, kutoka kwa, ' +
  'gave us, gives us, orodhesha, niorodheshee, nisomee, kwa kifupi, ahsante, thanks, thank you, thx, shukrani, ' +
  'hapana, no, again, anything, anyone, belong, belongs, kati ya, vizuri, mzuri, nzuri, majina, ukurasa, page, ' +
  'issued, person, good morning, good afternoon, good evening, morning, habari za asubuhi, habari za leo, ' +
  'habari za mchana, habari za jioni, asubuhi njema, na, ya, wa, la, za, cha, vya, kwa, kwenye, katika, fanya, ' +
  'ifanye, kutoka, kuhusu, ni, je, the, a, an, of, for, in, on, at, and, with, is, are, be, was, were, do, does, ' +
  'did, has, have, had, by, from, to, as, any, all, so, about, there, this moment, us, me, my, our, we, i, you, ' +
  'your, yetu, zetu, wetu, letu, yangu, zangu, wangu, kwetu, mimi, sisi, yote, zote, wote, yoyote, kila kitu, ' +
  'ambazo, ambao, ambaye, ambayo, ambalo, bado, tayari, kuna, ipo, zipo, tuna, tunao, tunazo, tunayo, nina, ina, ' +
  'zina, ana, wana, lina, yana, una, tunalo, mna, pia, tena, basi, sasa, hivi, now, currently, today so far, hodi, ' +
  'muda wake, destination, toa orodha, toa list, toa lista, mengine, nyingine, zingine, kwa ujumla, ujumla, aisee, ' +
  'naye, nao, nayo, nazo, pekee, menu, moduli, sahv, saivi, saahii, saa hii, saa hizi, oya, oyaa, niaje, near, ' +
  'close to, karibu na, karibu ya, karibuni, hivi karibuni, soon, habari, hujambo, hamjambo, sijambo, vp, pamoja, ' +
  'kwa pamoja, together, sahivi, saizi, lote, au bado, au kuna iliyobaki, au kuna zilizobaki, au kuna iliyobakia, ' +
  'or not, or not yet, kuliko, than, peke yake, peke yao, alone, mwenyewe, wenyewe, lakini, but, bana, nzima, ' +
  'shwari, mpaka leo, hadi leo, mpaka sasa, hadi sasa, until today, until now, so far, to date, up to date, ' +
  'kwa sasa, kwa leo, sasa hivi, naomba, nataka, ninataka, tunataka, nahitaji, ningependa, want, need, would, ' +
  'like, can, could, please, tafadhali, pls, asante, samahani, hebu, embu, haya, ok, okay, sawa, boss, bosi, kaka, ' +
  'dada, mkuu, ndugu, rafiki, bro, bwana, jamani, hey, hi, hello, habari yako, mambo, vipi, list, lista, orodha, ' +
  'info, information, full, kamili, show, tell, give, get, see, know, look, check, view, display, shilingi, ' +
  'shillings, tzs, tsh, company, kampuni, mfumo, system, mfumoni, jina, name, namba, number, still, yet, already, ' +
  'tangu, since, kuanzia, toka, ndani ya, hapo, pale, hapa, here, right now, kwanza, haraka, moja, one, wako, ' +
  'yako, zilizo, yaliyo, iliyo, aliye, wenye, mwenye, yenye, zenye, lenye, kwa ufupi, briefly, in short, ' +
  'nilimaanisha, namaanisha, i meant, i mean, usd, dola, dollar, dollars, kiko, kimoja, tu, just, only, hivi sasa, ' +
  'let, lets, tuone, nione, kuona, huko, kwamba, halafu, makadirio, kwa makadirio, uhakika, sina uhakika, sina hakika, ila sijui, ' +
  'ila sikumbuki, wala, kijana, kijana wangu, kijana wa, vijana, tuko nao, tuko nazo, we run, do we run, kwenye simu, kwenye simu yangu, na maana, nilikuwa na maana';
