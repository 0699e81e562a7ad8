/** What the words of a question or an order say, whatever language they are in. */
export const SAID_WITH = {
  // What it is about.
  invoices:
    'ankara, bili, bill, bills, inv, invoice, invoice number, invoice numbers, invoices, invoicing, ' +
    'namba ya invoice, namba za invoice',
  orders: 'agizo, maagizo, manunuzi, oda, order, orders, stock order, stock orders',
  trips:
    'cargo, carry, carrying, goods, hauling, journey, journeys, kazi, load, loads, mizigo, mzigo, route, routes, ' +
    'safari, shehena, shipment, shipments, trip, trips',
  trucks:
    'chuma, fleet, gari, lori, lorries, lorry, magari, malori, my trucks, namba ya gari, namba ya lori, ' +
    'namba za gari, ndinga, plate, plate number, plates, truck, trucks, vehicle, vehicles, vyuma',
  /** Without their trailers. */
  horses: 'horse, horses, kichwa, prime mover, prime movers, tractor head, tractor heads, vichwa',
  /** Also those of which nobody has to think yet. */
  evenValid: 'also the valid ones, hata zisizoisha, including the valid ones, pamoja na zisizoisha',
  trailers: 'matela, matrela, tela, tella, trailer, trailers, trela, trella',
  advance: 'advance, advances, salary advance',
  stock: 'ghala, ghalani, godown, inventory, mali, stock, stocks, stoku, stoo, store',
  staff:
    'cheo, cheo cha, cheo chake, employee, employees, job title, mfanyakazi, mtumishi, mwajiriwa, personnel, ' +
    'staff, waajiriwa, wafanyakazi, watumishi, worker, workers',
  permanent: 'kudumu, permanent, wa kudumu',
  onContract: 'contract staff, mkataba, on contract, temporary, temporary contract, temporary contracts, wa mkataba',
  casual: 'casual, casuals, kibarua, vibarua, wa muda',
  joined:
    'alijiunga, aliyejiunga, amejiunga, employed, hired, joined, joined us, kajiunga, new employees, new staff, ' +
    'started work, waajiriwa wapya, wafanyakazi wapya, walijiunga, waliojiunga, wamejiunga, wangapi wapya, ' +
    'watumishi wapya',
  suspended: 'on suspension, suspended, suspension',
  departments: 'department, departments, idara, kila idara',
  deducted: 'deducted, deduction, deductions, makato',
  loans: 'loan, loans, mikopo, mkopo',
  salaries:
    'mishahara, mishahara yao mapema, mishara, mshahara, mshahara mapema, mshahara wake mapema, ' +
    'mshahara wangu mapema, mshara, payroll, payslip, payslips, salaries, salary, salary slip, wages',
  gross: 'before deductions, ghafi, gross, gross pay, gross salaries, gross salary, kabla ya makato',
  transfers:
    'balance transfer, balance transfers, did we move, hamisho, have we moved, mahamisho, money moved, transfer, ' +
    'transfers, uhamisho, we moved',
  movements:
    'cash flow, cashflow, in and out, in na out, in out, in versus out, in vs out, ins and outs, miamala, ' +
    'money in and out, movement, movements, muamala, out and in, transaction, transactions',
  fees:
    'ada, ada ya benki, ada za benki, bank charge, bank charges, bank fee, bank fees, chaji, chaji za benki, ' +
    'charge, charges, fee, fees, machaji, makato ya benki',
  selcom: 'selcom',
  personal:
    'binafsi, matumizi binafsi, matumizi yake binafsi, personal, personal expense, personal expenses, ' +
    'personal stuff',
  monthly:
    'a month, gharama za kila mwezi, gharama za mwezi, kila mwezi, matumizi ya mwezi, monthly, monthly expense, ' +
    'monthly expenses, subscription, subscriptions, za kila mwezi',
  serviced: 'service contract, service contracts',
  weighed: 'weighing, weigh bridge',
  requests:
    'asked for, asked money for, asked us for, asking for, asking money, asking money for, asks for, ' +
    'asks money for, has asked for, maombi, ombi, request, requested, requests, waombaji',
  broken:
    'any problem reported, any problems reported, any reported problem, at the garage, bovu, break down, ' +
    'breakdown, breakdowns, broke, broke down, broken, garejini, gerejini, imekufa, in repair, in the garage, ' +
    'in the workshop, ina shida, inasumbua, kimetokea nini, kwenye garage, kwenye gereji, kwenye matengenezo, ' +
    'kwenye workshop, lina shida, linasumbua, mabovu, matengenezoni, mbovu, nini kilichotokea, nini kilitokea, ' +
    'nini kimetokea, pancha, puncture, punctured, shida gani, shida ni nini, shida nini, shida yake nini, tatizo, ' +
    'tatizo lolote lililoripotiwa, tatizo lolote limeripotiwa, ubovu, under maintenance, under repair, ' +
    'what happened, yana shida, yanasumbua, zina shida, zinasumbua',
  /** Who mends it. */
  assigned: 'amepewa kuishughulikia, assigned, assigned to, handles, handling, kapewa kuishughulikia',
  companies:
    'both companies, by company, by registration, companies, company name, each company, jina la kampuni, ' +
    'kampuni gani, kampuni ipi, kampuni zetu, kila kampuni, kwa kampuni, kwa kila kampuni, kwa usajili, makampuni, ' +
    'name of the company, our companies, per company, registered name, registration name, which company',
  /** From one town to another, however many trips there were. */
  ways: 'by destination, by route, kwa kila njia, kwa njia, njia, per destination, per route',
  kinds:
    'aina, aina gani, brand, brands, breakdown by, by type, categories, category, fungu, kind, kind of, kinds, ' +
    'kinds of, kundi, kwa aina, make ya, makundi, mchanganuo, mchanganuo wa, model, modeli, models, muundo, ' +
    'sehemu kubwa, types, what make, which make',
  papers: 'doc, docs, document, documents, hati, kibali, makaratasi, nyaraka, papers, permit, permits, vibali',
  licences:
    'driving licence, driving licences, driving license, leseni, leseni ya udereva, leseni za udereva, licence, ' +
    'licences, license, licenses',
  passports: 'hati ya kusafiria, hati za kusafiria, pasipoti, paspoti, passport, passports',
  contracts: 'contract, contracts, employment contract, employment contracts, kontrakti, makontrakti, mikataba',
  nssf: 'makato ya nssf, michango ya nssf, nssf',
  guarantors: 'amemdhamini, anamdhamini, anayemdhamini, guarantor, guarantors, mdhamini, wadhamini',
  leave:
    'annual leave, ask for leave, asked for leave, asking for leave, asks for leave, atakuwa likizo, for leave, ' +
    'leave days, leave request, leave requests, leaves, likizo, on leave, sick leave, siku za likizo, ' +
    'watakuwa likizo',
  /** What offices and yards cost. */
  rent: 'kodi, kodi ya nyumba, kodi ya pango, office rent, pango, rent, the rent, yard rent',
  office:
    'gharama za ofisi, gharama za yard, matumizi ya ofisi, matumizi ya yard, office, office bills, office costs, ' +
    'office expenses, ofisi',
  yard: 'yard',
  insurance: 'bima, insurance, insurance cover, insurances, insured, mabima',
  latra: 'latra',
  comesa: 'comesa',
  inspection:
    'cheti cha ukaguzi, fitness, fitness certificate, inspection, inspection certificate, kufanyiwa ukaguzi, ' +
    'roadworthiness, ukaguzi wa gari, ukaguzi wa magari',
  balance:
    'akiba, are left, balance, balances, credit at, credit do we, credit left, credit with, dola tulizonazo, ' +
    'dola tunazo, dola zetu, dollars do we have, dollars we have, has left, have left, is left, is left to pay, ' +
    'left in, left on, left over, left to pay, left with, masalio, mfuko, mifuko, on account at, on account with, ' +
    'on deposit, our credit, our deposit, our dollars, paid in advance to, prepaid, prepaid balance, ' +
    'prepaid money, remain, remaining, remains, salio, still to pay, tuna dola, usd tulizonazo, usd tunazo, ' +
    'usd zetu, what was left',
  money: 'fedha, funds, hela, money, pesa, this money',
  cash: 'cash, cash at hand, cash in hand, cash on hand, cash position, keshi, mkononi, taslimu',
  expenses:
    'ate, bought, burn, burned, burnt, buy, consume, consumed, cost, costs, drank, drink, drinks, eat, eats, ' +
    'expense, expenses, gharama, matumizi, money went on, pay for, paying for, purchase, purchases, spend, ' +
    'spender, spenders, spending, spent, use, used, went on',
  income:
    'biashara, bring, bring in, bring us, brings in, brings us, brought, brought in, business, did we sell, earn, ' +
    'earn us, earned, earned us, earns, have we sold, income, kazi ya hela, kazi ya pesa, kazi za hela, ' +
    'kazi za pesa, kipato, mapato, mauzo, revenue, sales, selling, turnover, we sold',
  profit:
    'after costs, after expenses, baada ya gharama, baada ya kuondoa gharama, baada ya kutoa gharama, ' +
    'baada ya matumizi, faida, gross profit, made money, make money, making money, margin, margins, net profit, ' +
    'profit, profit and loss, profitable',
  loss: 'hasara, lose money, loss, losses',
  debt: 'debt, debts, deni, madai, madeni, outstanding, owed',
  /** Only what is open can be told. */
  willPay: 'going to pay, will pay, will they pay',
  noDebt:
    'balance sifuri, deni sifuri, no debt, no debts, owe nothing, owe us nothing, owes nothing, owes us nothing, ' +
    'paid up, salio sifuri, zero balance, zero debt',
  /** Nothing in the other one. */
  oneMoney: 'kwa pesa moja tu',
  /** Those who owe, one by one. */
  debtors: 'debtor, debtors, wadaiwa, wadeni',
  owed: "has to pay, have to pay, has left to pay, customers owing, clients owing, accounts receivable, receivable, owe, owes, owed to us, owe us, owes us, owing us, receivables, not paid us, hasnt paid, havent paid, hasn't paid, haven't paid, did not pay, didn't pay, didnt pay",
  owing:
    "we have to pay, we must pay, we haven't paid, we havent paid, we have not paid, haven't we paid, havent we paid, have we not paid, " +
    'accounts payable, payable, we owe, do we owe, do they want from us, they want from us, wants from us, payables, deni letu, madeni yetu, our debts, our debt',
  received:
    'came in, came into, collected, come in, come into, coming in, coming into, credits, deposit, deposits, ' +
    'did we last put, did we put, has come in, incoming, ingizo, makusanyo, malipo yaliyopokelewa, paid us, ' +
    'pay us, put into, receipt, receipts, received, send us money, sends us money, sent us any money, ' +
    'sent us money, we last put, we put, went into',
  payments: 'malipo, payment, payments, risiti, stakabadhi',
  took: 'given, taken, took, withdrawn, withdrew',
  /** What the company has paid to others. */
  paidOut:
    'amepata hela yake, amepata pesa yake, are we paying, did we last pay, did we pay, did we send, from us, ' +
    'gave out, get his money, get their money, given out, got his money, got their money, handed out, ' +
    'have we paid, have we sent, kutoka kwetu, lent out, made to, paid out to, paid to, pay to, payments to, ' +
    'payout, payouts, wamepata hela yao, wamepata pesa yao, we are paying, we gave, we have paid, we made to, ' +
    'we paid, we pay, we sent',
  /** The one that is on the road. */
  thisTrip:
    'current trip, current trips, hii safari, hii trip, ongoing trip, present trip, present trips, safari hii, ' +
    'safari ya sasa, safari yake ya sasa, safari zake za sasa, safari zao za sasa, the current ones, this trip, ' +
    'trip hii',
  /** The one before that. */
  tripBefore:
    'previous trip, safari iliyopita, safari iliyotangulia, safari ya nyuma, safari yake iliyopita, trip before, ' +
    'trip before that, trip iliyopita, trip yake iliyopita',
  report:
    'any problem, any problems, biashara iko vipi, biashara ikoje, going on, habari ya, habari za, hali, ' +
    'how are we doing, how is business, maendeleo, matatizo yoyote, muhtasari, perform, performance, performing, ' +
    'position, report, ripoti, status, summary, taarifa, tatizo lolote, the position with, what is going on with',
  statement: 'ledger, ledgers, statement, statements, statment',
  contact:
    'acc namba, acc no, acc number, account no, account number, address, akaunti namba, anwani, anwani ya posta, ' +
    'bank account no, bank account number, branch, cell number, cellphone, contact, contact person, contacts, ' +
    'email address, email addresses, email ya, email yake, email yao, email za, email zao, emails za, her number, ' +
    'his number, its number, kontakti, kuwasiliana, kuwasiliana naye, mawasiliano, mhusika, mobile, mobile number, ' +
    'mobile numbers, mtu wa kuongea naye, mtu wa kuwasiliana, namba gani, namba ipi, namba ngapi, namba ya, ' +
    'namba ya acc, namba ya account, namba ya akaunti, namba ya simu, namba yake, namba yao, namba za, ' +
    'namba za simu, namba zake, namba zao, number ya simu, phone, phone number, phone numbers, postal address, ' +
    'sanduku la posta, simu, swift, swift code, tawi, their number, tin, vrn, wa kuongea nae, wa kuongea naye, ' +
    'wa kuwasiliana naye, what number, which number',
  call: 'call, mpigie, nimpigie, piga simu, ring, ring them up, ring up',
  /** What somebody has to do, was told, or did in the system. */
  tasks:
    'appointment, appointments, do i have anything, has to do, have to do, i have anything, i have to do, ' +
    'kazi gani za leo, kazi yangu, kazi za leo, kazi zangu, majukumu, majukumu yangu, meetings, miadi, mikutano, ' +
    'mkutano, must do, my day, my reminders, my task, my tasks, my work, natakiwa kufanya, natakiwa kufanya nini, ' +
    'natakiwa nifanye nini, nina kazi gani, reminders, task, tasks, to do, todo, todos, vikumbusho, ' +
    'vikumbusho vyangu',
  notices: 'arifa, notification, notifications, taarifa mpya, taarifa zangu mpya',
  offRoute:
    'imetoka nje ya njia, left its route, left the road, nje ya barabara, nje ya njia, off its route, off route, ' +
    'off the route, off their route, zimetoka nje ya njia',
  exchanged:
    'exchange, exchange rate, exchanged, kubadilisha dola, rate, rate ya dola, tulibadili kwa, tulibadilisha kwa, ' +
    'tumebadili kwa',
  /** Where a driver was, as he has sent it himself. */
  shared:
    'alishare location, alituma location, ameshare location, ametuma location, location aliyotuma, ' +
    'location alizotuma, shared her location, shared his location, shared location, shared locations, ' +
    'walituma location, wametuma location',
  activity:
    'alichofanya, alifanya nini, amefanya nini, did in the system, do in the system, done in the system, ' +
    'mabadiliko mangapi, nilichofanya, nilifanya nini, walichofanya, walifanya nini, wamefanya nini',
  deleted: 'alifuta, aliyefuta, amefuta, deleted, nilifuta, nimefuta, removed, walifuta, waliofuta',
  added: 'added, aliongeza, aliyeongeza, ameongeza, niliongeza, nimeongeza, waliongeza, walioongeza',
  edited:
    'alibadilisha, aliyebadilisha, amebadilisha, corrected, edited, nilibadilisha, nimebadilisha, ' +
    'somebody changed, someone changed, walibadilisha, who changed',
  signedIn:
    'aliingia kwenye mfumo, ameingia kwenye mfumo, log in, logged in, sign in, signed in, waliingia kwenye mfumo, ' +
    'wameingia kwenye mfumo',
  roles: 'role, role gani, roles, user wa mfumo, users, vyeo vyao, watumiaji wa mfumo, watumiaji wote wa mfumo',
  /** On the board from which trucks get their loads. */
  allocated:
    'allocated, allocation, allocation board, imepangiwa, kupangiwa, kupangiwa kazi, kupangiwa mteja, ' +
    'kupangiwa mzigo, kwenye board, on the board, the board, zimepangiwa',
  noCustomer: 'bila mteja, haina mteja, hazina mteja, no customer, no customer given, without a customer',
  /** What lies on a truck. */
  cargo: 'amebeba mzigo gani, carrying what, imebeba mzigo gani, limebeba mzigo gani, mzigo gani, what is it carrying',
  cargoJobs: 'cargo job, cargo jobs, job, jobs, tani, tani ngapi, ton, tonne, tonnes, tons',
  perUnit: 'a litre, a tonne, kwa lita, kwa lita moja, kwa tani, per liter, per litre, per ton, per tonne',
  fitted: 'fitted, fitted on, imefungwa kwenye, zimefungwa kwenye',
  // Who or what kind.
  customers: 'client, clients, customer, customers, mteja, wateja',
  suppliers:
    'agent, agents, duka, kituo, maduka, mawakala, msambazaji, muuza, muuzaji, sheli, shop, shops, station, ' +
    'stations, supplaya, supplies, supply, supplier, supplier wetu, suppliers, vendor, vendors, vituo, wakala, wasambazaji, wauza, ' +
    'wauzaji',
  owners:
    'matajiri, mmiliki, mwenye gari, mwenye lori, mwenye magari, mwenye malori, own, owned, owner, owners, owns, ' +
    'tajiri, tajiri wa, truck owner, truck owners, umiliki, umiliki wa, wamiliki, wamiliki wa gari, ' +
    'wamiliki wa magari, wamiliki wa malori, wenye gari, wenye magari, wenye malori',
  drivers:
    'ameshika usukani, anashika usukani, at the wheel, behind the wheel, dereva, driver, drivers, drives, driving, ' +
    'drove, madereva, masuka, suka, usukani, wasuka, who drives, who drove',
  banks:
    'acc, account, accounts, akaunti, bank, bank account, bank accounts, banks, benk, benki, hesabu ya benki, ' +
    'hesabu za benki',
  // How it stands.
  unpaid:
    'awaiting payment, bado kulipa, bado kulipwa, bado ngapi, bila kulipa, bila kulipwa, due, haijalipwa, ' +
    'hasnt finished paying, havent been paid, havent been paid for, havent finished paying, hazijalipwa, ' +
    'left outstanding, left to be paid, left unpaid, ngapi bado, no one has paid, nobody has paid, nobody paid, ' +
    'not been paid, not been paid for, not finished paying, not paid, not yet been paid, not yet paid, open from, ' +
    'open with, part not paid, sehemu ambayo bado haijalipwa, sehemu ambayo haijalipwa, sehemu isiyolipwa, unpaid, ' +
    'unpaid part, unpaid portion, waiting for payment, waiting to be paid, zisizolipwa',
  paid: 'cleared, done paying, finished paying, paid, payd, payed, settled',
  isOpen:
    'active, haijashughulikiwa, hayajashughulikiwa, hazijashughulikiwa, iliyo wazi, isiyofungwa, not closed, ' +
    'not completed, not finished, not yet closed, wazi, yaliyo wazi, zilizo wazi',
  /** Of trucks: they belong to the fleet, free or not. */
  inUse: 'in service, in use, yanayotumika, zinazotumika',
  closed: 'close, closed, completed, ended, finish, finished, zilizokamilika, zimekamilika, zimekwisha',
  /** Nobody has finished with it. */
  waiting: 'awaiting, haijakamilika, hayajakamilika, hazijakamilika, pending, wait, waiting, waits',
  unapproved:
    'approval, for approval, haijathibitishwa, hayajathibitishwa, hazijathibitishwa, nobody has answered, ' +
    'not answered, not approved, not been answered, not confirmed, not yet confirmed, pending confirmation, ' +
    'unapproved, unconfirmed',
  approved: 'approved',
  rejected: 'declined, lililokataliwa, rejected, yaliyokataliwa, yamekataliwa, zilizokataliwa',
  overpaid:
    'double paid, malipo yaliyozidi, mara 2, mara mbili, more than its price, overpaid, paid double, paid twice, ' +
    'twice, yaliyozidi, zaidi ya bei, zaidi ya bei yake, zaidi ya bei zake, zaidi ya gharama yake',
  half:
    'began to pay, begun to pay, half, in part, nusu, part paid, part payment, part payments, partially, partly, ' +
    'sehemu, short paid, short payment, short payments, started paying, started to pay',
  underWay:
    'barabarani, in transit, moving, njiani, on his way, on its way, on the go, on the road, on the way, ' +
    'on their way, ongoing, out since, running, safarini, still coming, still to come, under way, work for, ' +
    'working for, working now, working right now, works for',
  /** On its way home. */
  returning:
    'came back, come back, coming back, heading back, heading home, on its way back, on the way back, ' +
    'on the way home, on their way back, return, return journey, return leg, return trip, return trips, returning, ' +
    'way back, way home',
  late:
    'delayed, due date, imepita due, late, overdue, past due, past the due date, past their due date, ' +
    'wamepitisha muda, yaliyopita due, zilizopita due, zimepita due, zimepitisha muda',
  standing:
    'are just sitting, have not moved, havent moved, just sitting, not moved, not moving, ones sitting, parked, ' +
    'stopped, stuck',
  began: 'began, haijasomwa, hazijasomwa, mpya, new, sijasoma, start, started, starts, unread',
  noPhone: 'no phone, no phone number',
  noEmail: 'no email, no email address',
  noTin: 'no tin',
  noAddress: 'no address',
  inactive:
    "off duty, not in service, out of service, not in use, aren't active, isn't active, arent active, " +
    'inactive, not active, hayako active, haiko active, haziko active, hazipo active, hayapo active, sio active, siyo active, ' +
    'hayatumiki, hazitumiki, haitumiki, hayafanyi kazi, hazifanyi kazi, haifanyi kazi',
  hasDriver:
    'have a driver, have drivers, wenye dereva, with a driver, with driver, with drivers, yana dereva, ' +
    'yenye dereva, zenye dereva, zina dereva',
  hasTrailer:
    'have a trailer, have trailers, with a trailer, with trailer, with trailers, yana trela, yenye trailer, ' +
    'yenye trela, zenye trailer, zenye trela, zina trailer, zina trela',
  noDriver: 'driverless',
  noTrailer: 'bobtail, kichwa kitupu, trailerless, vichwa vitupu',
  noKind: 'typeless, uncategorised, uncategorized',
  noTruck: 'truckless',
  noSupplier: 'supplierless',
  noTrip:
    "haven't done a single, haven't done any, haven't done a, haven't made a single, haven't made any, haven't made a, hasn't done any, hasn't done a, have not done any, have not made any, " +
    "not on any trip, isn't on a trip, isn't on any trip, aren't on a trip, aren't on any trip, " +
    "did not move, didn't move, didnt move, did not travel, didn't travel, went nowhere, has gone nowhere, " +
    "have gone nowhere, did not go anywhere, didn't go anywhere, have not gone anywhere, haven't gone anywhere, " +
    'tripless, not on a trip, not on trip, on no trip, hazipo safarini, hayapo safarini',
  noInvoice:
    "unbilled, uninvoiced, not invoiced, not been invoiced, not billed, not been billed, havent invoiced, haven't invoiced, havent we invoiced, haven't we invoiced, have not invoiced",
  crossed: 'cleared the border, crossed, crossed the border',
  /** It has come there, whether it has left again or not. */
  cameToBorder: '',
  /** Its last position, and the day on which it was posted. */
  seen: 'last seen, last spotted, last tracked, spotted',
  /** No record here tells of it: better no answer than one about something else. */
  other:
    'on the news, in the news, kwenye habari, kwenye taarifa ya habari, magazetini, ' +
    'accounting, accrual, beginning of, competition, competitor, competitors, every week, first trip, kama hii, ' +
    'kama hiyo, kama hizi, kama ile, kampuni nyingine, kasi, kila wiki, kilometa, kilometers, kilometres, ' +
    'kilomita, km, kms, la kwanza, la mwisho kufika, last to arrive, makampuni mengine, miaka mingapi, mwaka gani, ' +
    'mwaka upi, mwanzo, mwanzo wa, mwanzoni, mwanzoni mwa, mwisho kufika, other companies, president, ' +
    'rafiki yangu, rais, rais wa, speed, start of, the first, wa kwanza, wa mwisho kufika, wenzetu, what year, ' +
    'which year, ya kwanza, ya mwisho kufika, za mwisho kufika',
  /** A town, on its way. */
  passed: 'gone past, gone through, passed',
  free:
    'available, bure, doing nothing, empty, free, haina kazi, halina kazi, hazina kazi, idle, sitting idle, tayari kwa mzigo, ' +
    'tupu, yanayosubiri mzigo, zinazosubiri mzigo',
  without:
    'isiwe na, zisiwe na, yasiwe na, wasiwe na, nikiacha, nikitoa, tukiacha, tukitoa, ' +
    "missing, lacking, lacks, lack, unassigned, not assigned, not been assigned, nobody, nobody assigned, don't have, doesn't have, do not have, does not have, haven't got, hasn't got, " +
    'ukiondoa, tukiondoa, nikiondoa, visivyo, kisicho, apart from, other than, exclude, excludes, minus, less, isipokuwa, ispokuwa, kasoro, except, excluding, ukitoa, ukiacha, yasiyo, zisizo, lisilo, isiyo, asiye, wasio, asiyekuwa, wasiokuwa, isiyokuwa, zisizokuwa, yasiyokuwa, lisilokuwa, ' +
    'hayana, hazina, haina, hana, hawana, halina, hayapo, hazipo, haipo, halipo, hawapo, hayupo, hayako, haziko, haiko, haliko, hawako, hayuko, without, bila',
  loading:
    'being loaded, kwenye upakiaji, loading, picking up a load, picking up cargo, picking up goods, ' +
    'taking on a load, taking on cargo, taking on goods, upakiaji',
  offloading:
    'being offloaded, being unloaded, kwenye ushushaji, offload, offloading, unload, unloading, upakuaji, ' +
    'ushushaji',
  /** It is done, and not going on. */
  loaded: 'loaded, finished loading, done loading',
  offloaded:
    'offloaded, unloaded, finished offloading, finished unloading, done offloading, done unloading, through offloading',
  wentOut:
    'departed, issued, it left, leave our, leave the, leave when, left for, left from, left our, left the, ' +
    'left when, money out, outgoing, outgoings, set off, that left, truck left, trucks left, went out',
  withdrawals:
    'all withdrawals, all withdraws, mgao, mgao wa wiki, migao, weekly share, weekly shares, withdraw, ' +
    'withdraw ya, withdraw za, withdraw zilizofanyika, withdraw zote, withdrawal, withdrawals, withdraws',
  // No list tells of these.
  untold: 'barabara ya, their own, yao wenyewe',
  /** Of one trip there are several invoices. */
  billedTwice:
    'billed twice, double invoice, double invoices, duplicate, duplicate invoice, duplicate invoices, duplicated, ' +
    'duplicates, iliyojirudia, imejirudia, invoiced twice, zilizojirudia, zimejirudia, zinazofanana, zinazojirudia',
  /** By what it cost the last time. */
  willCost: '',
  /** How long customers take to pay. */
  payHabit: 'late payers, payment habits, slow payers',
  /** Of whom there is no record. */
  nothing:
    'a cent, a shilling, a single cent, anything, at all, chochote, hata mara moja, hata senti, hata senti moja, ' +
    'hata shilingi, hata shilingi moja, nothing, senti moja',
  topUps:
    'refill, refilled, supplier top up, supplier top ups, supplier topup, supplier topups, top up, top ups, ' +
    'topped up, topping up, topup, topups',
  made: 'billed, created, made, raise, raised',
  atBorder:
    'at the border, boda, border, border clearance, clearance, foleni, mipaka, mipakani, mpaka, mpakani, ' +
    'not crossed, not yet crossed, queue, to cross, to cross the border, yet to cross',
  goingTo:
    'destination, en route to, going to, headed, headed for, headed to, heading, heading back, heading to, ' +
    'inaenda, inayoenda, kwenye njia ya kwenda, linaenda, njia ya kwenda, unaenda, ya kwenda, yanaenda, ' +
    'yanayoenda, za kwenda, zinaenda, zinazoenda',
  comingFrom:
    'coming from, inatoka, inayotoka, linatoka, ya kutoka, yanatoka, yanayotoka, za kutoka, zinatoka, zinazotoka',
  notPosted: 'bila position, havent posted, no position, no update, not posted, not reported, not updated, stale',
  expired:
    'expired, haijahuishwa, havent been renewed, havent renewed, hayajahuishwa, hazijahuishwa, nobody has renewed, ' +
    'nobody renewed, not been renewed, not renewed, out of date',
  expiring:
    'end, ending, ends, expire, expires, expiring, expiry, hai, halali, kikomo, renew, renewal, renewals, ukomo, ' +
    'valid',
  /** It is still to come. */
  arrives: 'arrival time, arriving, eta, expected arrival, expected to arrive, will arrive, will reach',
  arrived:
    'after arriving, arrived, baada ya kufika, came back to, come back to, get there, get to, got there, got to, ' +
    'gotten to, has got to, has gotten to, have got to, have gotten to, mwisho wa safari, reach, reached',
  notOffloaded: 'bado kushusha, havent offloaded, not offloaded, not unloaded, not yet offloaded, not yet unloaded',
  notArrived:
    'havent been sent, havent been submitted, not arrived, not been sent, not been submitted, not sent, ' +
    'not submitted, not yet arrived',
  least:
    'about to finish, about to run out, almost empty, almost finished, almost gone, anza na mdogo, anza na ndogo, ' +
    'chache, cheap, cheaper, cheapest, chini kabisa, chini zaidi, dogo, fewest, kidogo, kidogo kabisa, kidogo zaidi, ' +
    'kwa udogo, least, low, lower, lowest, machache, mbaya, mbaya zaidi, mdogo, michache, nafuu, ndogo, ' +
    'ndogo kabisa, nearly empty, nearly finished, nearly gone, rahisi, ran out, run low, run out, running low, ' +
    'running out, runs out, smaller, smallest, vichache, wa chini, wachache, wadogo, wadogo zaidi, ya chini',
  each:
    'each, every, group, group by, grouped by, kila, kila mmoja, kila moja, kwa kila, mmoja mmoja, moja moja, per, ' +
    'separately',
  most:
    'anza na kubwa, anza na mkubwa, bei juu, bei juu zaidi, best, bigger, biggest, biggest first, biggest one, ' +
    'bora, costlier, costliest, dearer, dearest, expensive, ghali, greater, heavier, high, higher, highest, ' +
    'highest first, juu kabisa, juu zaidi, kikubwa, kikubwa zaidi, kuanzia kubwa, kuanzia mkubwa, kubwa, ' +
    'kubwa kabisa, kubwa kuliko, kupita kiasi, kupita wengine, kupita wenzake, kupita wote, kupita yote, ' +
    'kupita zote, kwa ukubwa, larger, largest, largest first, mara nyingi, mara nyingi zaidi, mengi, mengi zaidi, ' +
    'mingi, mkubwa, more, most, much, nyingi, priciest, rank, ranked, ranking, sana, too much, top, ' +
    'ukianza na kubwa, ukubwa, urgent, wa juu, wakubwa, wakubwa zaidi, wengi, worst, ya juu, za juu, zaidi',
  longest:
    'a long time, earliest, for long, inachelewesha, kabla ya zingine, kabla ya zote, kitambo, kongwe, left first, ' +
    'long time, longer, longer than, longest, mapema kabisa, mapema kuliko wote, mapema kuliko yote, ' +
    'mapema kuliko zote, mapema zaidi, muda mrefu, ndefu, oldest, set off first, siku nyingi, slow, slower, ' +
    'slowest, started first, sugu, the longest, unachelewesha, unaochelewesha, ya kitambo, ya zamani, za kitambo, ' +
    'za zamani, zamani, zamani kabisa',
  /** By how many there are, and not by what they come to. */
  often: 'often',
  // What costs were for.
  diesel:
    'diesel, diesel ya ziada, dizeli, extra diesel, extra fuel, fuel, lita, liters, litre, litre ngapi, litres, ' +
    'mafuta, mafuta ya ziada, wese',
  tyres: 'matairi, tairi, tires, tyre, tyres',
  parking: 'maegesho, parking',
  toll: 'gharama za barabara, road costs, road toll, toll, tolls',
  repair:
    'fix, fixing, garage, garages, gereji, matengenezo, mend, mending, repair, repairs, ripea, service, servicing, ' +
    'sevisi, ukarabati',
  spares: 'spare, spare parts, spares, spea, vipuri',
  escort: 'escort',
  allowance:
    'allowance, allowances, driver allowance, driver allowances, hela ya njia, hela ya njiani, mileage, ' +
    'pesa ya njia, pesa ya njiani, posho, posho ya dereva, posho za madereva, road money, trip money',
  or: 'ama, au, or',
  // What is asked of it.
  count:
    'count, how many, how many times, how often, idadi, kingapi, mangapi, mara ngapi, mingapi, ngapi, ' +
    'ngapi zangapi, number of, vingapi, wangapi, yangapi, zangapi',
  /** How long something has waited. */
  howLong:
    'age, aged, ageing, aging, for how long, how far back, how long, how long ago, how many days, how old, ' +
    'how old is it, kwa muda gani, miezi mingapi, muda gani, number of days, old is it, outstanding days, siku, ' +
    'siku ngapi, since when, tangu lini, toka lini, umri',
  /** Of two or more. */
  compare:
    'compare, compared, comparison, difference, difference between, kulinganisha, linganisha, side by side, ' +
    'tofauti, tofauti ya, ulinganishe, ulinganisho, versus, vs',
  /** It rose or fell: since the time before. */
  changed: 'changed, decrease, decreased, gone down, gone up, increase, increased, trend, went down, went up',
  /** What one of them comes to, taken together. */
  average: 'average, averages, avg, kwa kawaida, kwa wastani, mean cost, on average, the mean, wastani, wastani wa',
  /** A part of all. */
  share:
    'asilimia, asilimia ngapi, percent, percentage, sehemu gani ya, share, share of, what percent, ' +
    'what percentage, what share',
  /** How many days something takes. */
  lasts: 'duration, take, takes, taking',
  days: 'by day, kwa kila siku, per day, which days',
  months:
    'by month, each month, every month, kila mwezi ya, kwa kila mwezi, miezi gani, miezi ipi, month by month, ' +
    'monthly trend, mwezi gani, mwezi ipi, mwezi kwa mwezi, mwezi upi, per month, what month, which month, ' +
    'which months',
  amount:
    'add it up, add them up, add those up, add up, add up to, added together, added up, all added up, ' +
    'all put together, amount, bei, bei gani, combined figure, elfu ngapi, figure, figures, grand total, how much, ' +
    'jumla, jumla chini, jumla kuu, jumla yake chini, jumlisha, kiasi, kiasi gani, kwa thamani, laki ngapi, ' +
    'milioni ngapi, pesa ngapi, price, put together, quantity, quantity of, sh ngapi, shilingi ngapi, shingapi, ' +
    'shngapi, sum, sum of, sum them up, sum up, sums, taken together, thamani, thamani gani, thamani ya, ' +
    'thamani yake, the sum, the sum of, total, total at the bottom, valuation, value, what quantity, worth',
  which: "kipi, what's, whats, gani, zipi, ipi, upi, yupi, lipi, yapi, wapi hao, wepi, zepi, which, what, nini",
  who: 'akina nani, anaitwa nani, anaitwaje, kina nani, nani, ni kina nani, wanaitwaje, who, whoever, whom, whose',
  records: 'data, historia, historia ya, history, history of, record, records, rekodi, rows',
  details:
    // How much of it there is: "makopo mangapi?"
    'boksi, maboksi, katoni, kopo, makopo, dumu, madumu, ndoo, vipande, pcs, pieces, cans, tins, drums, boxes, ' +
    'detail, details, kwa ajili gani, kwa ajili ya nini, la nini, maelezo, reason, reasons, sababu, sababu yake, ' +
    'sababu zao, ya nini, ya vitu gani, za nini, za vitu gani',
  where:
    "pande zipi, pande gani, how far, current place, present place, miji, miji yao, cities, towns, eneo, maeneo, eneo gani, upande gani, whereabouts, nchi gani, mji gani, mkoa gani, which country, which town, stage gani, stage, hatua gani, sehemu gani, wapi, where, where's, wheres, location, mahali, iko wapi, yuko wapi, gps, position",
  when:
    'date, hadi lini, lin, lini, mpaka lini, saa ngapi, siku gani, siku ipi, tarehe, tarehe gani, tarehe ipi, ' +
    'tarehe ngapi, until what date, until when, what date, what day, what time, when, which date, which day',
  why: 'kwa nini, kwanini, mbona, sababu gani, why',
  last:
    'hivi karibuni kabisa, hivi karibuni zaidi, karibu zaidi, karibuni kabisa, karibuni zaidi, last, last paid, ' +
    'last time, latest, mara ya mwisho, most recent, mwisho, newest, ya mwisho',
  // What to do with it.
  open:
    'back to, bring up, find, go back to, go to, nenda, nifungue, nirudishe kwenye, open, open up, pull up, ' +
    'rudi kwenye, search, tafuta, take me to, turudi kwenye, turudishe kwenye, twende',
  file: 'chapisha, download, export, faili, file, nipatie faili, pakua, print',
  mail: 'barua pepe, e-mail, email, email me, mail, nitumie, send, send me, tuma',
  whatsapp: 'wa.me, wasap, watsap, whats app, whatsapp',
  pay: 'pay',
  canPay:
    'can i pay, can we pay, enough money, enough to pay, naweza kulipa, naweza lipa, ninaweza kulipa, ' +
    'salio linatosha, tunaweza kulipa, tunaweza lipa, ya kutosha, ya kutosha kulipa, za kutosha, ' +
    'za kutosha kulipa, zinatosha kulipa, zitatosha kulipa',
  watch: 'angalia safari, trip watch',
  /** All but those that were told. */
  others:
    'another, any other, jingine, kingine, lingine, mengine, nyingine, other, other ones, others, the other, ' +
    'the others, the rest, wengine, zingine',
  // Said of what was spoken of before.
  that:
    'chake, chao, hao, hawa, hayo, he, her, hicho, hii, hilo, him, his, hiyo, hizi, hizo, humo, humu, huo, huyo, ' +
    'huyu, ile, it, its, kwake, kwao, lake, lao, lenyewe, she, that one, their, them, these, they, this list, ' +
    'those, ule, vyake, vyao, wake, wale, wao, yake, yao, yeye, yule, zake, zao, zile',
} as const;

export type Meaning = keyof typeof SAID_WITH;

export function isMeaning(said: string): said is Meaning {
  return Object.hasOwn(SAID_WITH, said);
}

/** They say nothing of the records, wherever they stand. */
export const FILLERS =
  'anyway, approximately, roughly, takriban, eh, fasta, asee, btw, by the way, umm, ziko karibu, zipo karibu, yako karibu, yapo karibu, iko karibu, yuko karibu, nearby, ukipanga, tukipanga, nikipanga, registration, as well, as we speak, gone, jamaa, akina, kina, kutokana, kutokana na, kushinda, miongoni, miongoni mwa, nipigie hesabu, nipigie hesabu ya, piga hesabu, piga hesabu ya, ' +
  'several, usajili, usajili wa, inside, anybody else, anyone else, go, ran, hatua ya, nyuma ya, hooked, hooked to, attached, attached to, coupled to, start with, starting with, after all, ' +
  'changed my mind, nimebadili mawazo, nimebadilisha mawazo, to bother you, to disturb you, kukusumbua, ' +
  'kwa usumbufu, ndiyo, ndio, ndio hiyo, ndiyo hiyo, kama ndiyo, kama ndio, if so, if yes, usichanganye, usizichanganye, bila kuchanganya, in english, ' +
  'in swahili, kwa kiingereza, kwa kiswahili, we work with, we do business with, we deal with, how about, ' +
  'kwenda na kurudi, za kwenda na kurudi, ya kwenda na kurudi, there and back, round trip, vyetu, into, ' +
  'kwa sababu hiyo, for that reason, because of that, holding, enter, entered, neti, minute, at the minute, ' +
  'later this, muda huu, wakati huu, kipindi hiki, at the moment, at present, went, placed, ' +
  'row, rows, mstari, mistari, sheet, shs, current, mezani, mezani kwangu, mrejesho, seti, quantities, with quantities, ' +
  'kumbukumbu, kwenye kumbukumbu, our records, ila, bali, told, i was told, was told, is that right, ndo, ndiye, ili, ' +
  'entries, entry, kwangu, around, plz, plzz, comes, come, came, sitting, upande wa, our guys, on a call, ' +
  'on the phone, on the phone with, on a call with, remaining ones, nikiwajibu, kwenye mafaili, mafaili, ' +
  'kwenye file, across, across all, apart, meneja wa, manager wa, manager of, mhasibu wa, accountant of, ' +
  'mkurugenzi wa, kujua kama, ujue kama, kuona kama, uone kama, kuangalia kama, hii kampuni, kampuni hii, ' +
  'habari ya mchana, habari ya asubuhi, habari ya jioni, habari ya usiku, habari za usiku, kazi nzuri, ' +
  'habari ya leo, habari ya kazi, i think, i believe, i guess, sikiliza, sasa sikiliza, ebu, kati yao, kati yake, kati yazo, ' +
  'miongoni mwao, stuff, screen, skrini, stand, stands, dumu, dumu moja, debe, boksi, katoni, carton, piece, pieces, ' +
  'pcs, hewani, yupo hewani, kwenye laini, up there, over there, way, mzima, kwani, nimpitie, nipitie, nimwone, ' +
  "nimuone, true that, siku hizi, between, till, till now, kuwa, sahihi, moment, am, i am, i'm, be quick, " +
  "quickly, question mark, just give me, got, have got, hmm, that's, thats, that's a lot, useful, sorry, say, " +
  'says, said, hear, heard, i hear, too, names, names of, name of, copy, module, books, kwenye books, anybody, ' +
  'anyone, somebody, eti, dah, duh, aya, huwa, this morning, this afternoon, tonight, month, how is, how are, ' +
  'mara kadhaa, several times, one more, thing, more thing, lot, a lot, done, lets see, combined, ambazo zina, line, posted, ' +
  'kupitia, doing, making, make, day, days ago, mmoja, cheo, hiyohiyo, kuongea, naye, ' +
  'hesabu, on top, inabidi, acha, mara moja, hata mara moja, mwenye jina, sh, mean, pull, pull out, kindly, remind me, ' +
  'possible, if possible, prepare, altogether, everybody, everyone, among, for the month, asks, she asks, ' +
  'he asks, yale, kile, pole, pole na kazi, kwa usumbufu, ukipata nafasi, kwa upande wa, kwa uhakika, ' +
  'ninahitaji, nilipenda, nina wasiwasi, salam, salaam, salamu, shikamoo, marahaba, heshima, hivyo, hivo, vile, ' +
  'mtu, mtu wa, yaani, kadhaa, hata, hata moja, hata mmoja, hata kidogo, ikiwezekana, registered, under, ' +
  'registered under, ones, kwa ajili ya, sehemu ya, kila siku, kila saa, kila mara, ' +
  'kila wakati, every day, all the time, panga, panga kwa, sort, sorted, sort by, order by, nyie, ninyi, ' +
  'wao wenyewe, kikao cha, for the meeting, will, zote mbili, hizo mbili, hao wawili, hawa wawili, ' +
  "pande zote, pande zote mbili, cheki, how come, kwenye list, how's, hows, muda, kampuni nzima, whole company, " +
  'watu, lile, nitajie, taja, zitaje, been, kitu, kwa jumla, in total, on their account, on his account, net, ' +
  'baada ya makato, after deductions, both, everything, people, vitu, items, item, bidhaa, vifaa, kweli, ukweli, true, ' +
  'kama, whether, if, exactly, actually, really, hasa, haswa, kabisa, kutoka kwa, gave us, gives us, orodhesha, ' +
  'niorodheshee, nisomee, kwa kifupi, ahsante, thanks, thank you, thx, shukrani, hapana, no, again, anything, something, ' +
  'belong, belongs, kati ya, majina, ukurasa, page, profile, wasifu, issued, person, good morning, good afternoon, good evening, ' +
  'habari za asubuhi, habari za leo, habari za mchana, habari za jioni, asubuhi njema, na, ya, wa, la, za, cha, ' +
  'vya, kwa, kwenye, katika, fanya, ifanye, kutoka, kuhusu, ni, je, the, a, an, of, for, in, on, at, and, with, ' +
  'iwe, ziwe, yawe, liwe, wawe, is, are, be, was, were, do, does, did, has, have, had, by, from, to, as, any, all, so, about, there, ' +
  'this moment, us, me, my, our, we, i, you, your, yetu, zetu, wetu, letu, yangu, zangu, wangu, kwetu, mimi, ' +
  'sisi, yote, zote, wote, vyote, yoyote, kila kitu, ambazo, ambao, ambaye, ambayo, ambalo, bado, tayari, kuna, ipo, ' +
  'zipo, anao, anayo, anazo, tuna, tunao, tunazo, tunayo, unao, unazo, unayo, wewe, nina, ina, zina, ana, wana, lina, yana, una, tunalo, mna, app, nakala, za marekani, yabaki, zibaki, wabaki, pia, tena, basi, ' +
  'sasa, hivi, now, currently, today so far, hodi, muda wake, toa orodha, toa list, toa lista, ' +
  'kwa ujumla, ujumla, aisee, nao, nayo, nazo, pekee, menu, moduli, sai, sahv, saivi, saahii, ' +
  'saa hii, saa hizi, oya, oyaa, niaje, near, close to, karibu na, karibu ya, karibuni, hivi karibuni, soon, based, ' +
  'habari, hujambo, hamjambo, sijambo, vp, kwa pamoja, sahivi, saizi, lote, au bado, au kuna iliyobaki, ' +
  'au kuna zilizobaki, au kuna iliyobakia, or not, or not yet, or still, ama bado, ama la, au la, au hapana, ama hapana, kuliko, than, peke yake, peke yao, alone, ' +
  'mwenyewe, wenyewe, zima, lakini, but, then, bana, bhana, mi, nako, halisi, daftari, daftari langu, kwenye daftari, nzima, shwari, mpaka leo, hadi leo, mpaka sasa, hadi sasa, until today, ' +
  'until now, so far, to date, up to date, up to, look up, this time, kutwa, kutwa nzima, kwa sasa, kwa leo, sasa hivi, naomba, nataka, ninataka, tunataka, ' +
  'nahitaji, ningependa, want, need, would, like, can, could, please, tafadhali, pls, asante, samahani, hebu, ' +
  'embu, haya, ok, okay, sawa, bwana, jamani, hey, hi, hello, habari yako, mambo, vipi, list, lista, orodha, ' +
  'info, information, full, kamili, show, tell, give, get, see, know, look, check, view, display, shilingi, ' +
  'shilling, shillings, tzs, tsh, company, kampuni, mfumo, system, mfumoni, vitabu, vitabuni, jina, name, namba, number, ' +
  'still, yet, already, tangu, since, kuanzia, toka, ndani ya, right now, kwanza, moja, one, wako, yako, zilizo, ' +
  'yaliyo, iliyo, aliye, wenye, mwenye, yenye, zenye, lenye, kwa ufupi, briefly, in short, nilimaanisha, ' +
  'namaanisha, i meant, i mean, usd, dola, dollar, dollars, kiko, kimoja, tu, just, only, hivi sasa, let, lets, ' +
  'tuone, nione, kuona, kwamba, halafu, makadirio, kwa makadirio, uhakika, sina uhakika, sina hakika, ila sijui, ' +
  'ila sikumbuki, wala, kijana wangu, kijana wa, tuko nao, tuko nazo, we run, do we run, kwenye simu, ' +
  'kwenye simu yangu, na maana, nilikuwa na maana, since the start of, since the beginning of, from the start of, from the beginning of, tangu mwanzo wa, toka mwanzo wa, kuanzia mwanzo wa, ' +
  'tangu mwanzo, kwa haraka, kwa kikao, kitu kingine, mambo mengine, jambo jingine, kingine chochote, ' +
  'anything else, something else, nothing else, what else, nini kingine, mara nyingine, wakati mwingine, ' +
  'vilevile, vile vile, au nyingine, au wengine, ikiwemo, ikiwamo, zikiwemo, zikiwamo, wakiwemo, yakiwemo, including';

/**
 * Said beside a question they say nothing of the records, either: "boss, gari liko wapi?" Behind "ya" or "that are" they
 * choose among them: "gari la boss liko wapi?"
 */
export const SAID_ASIDE =
  'accountant, asubuhi, baadae, baadaye, back, bosi, boss, bro, chairman, dada, director, fresh, good, guys, hapa, ' +
  'hapa ofisini, hapo, haraka, here, hold, huko, jioni, juu, kaka, kazini, kijana, kikao, kule, kulee, landlady, ' +
  'landlord, later, mama, mapema, mchana, meeting, mhasibu, mkurugenzi, mkuu, morning, mwenye nyumba, mwenyekiti, ' +
  'mwenzangu, mzee, mzuri, nchi, ndugu, nje, nzuri, out, pale, pamoja, poa, quick, rafiki, rest, road, same, ' +
  'same period, same question, side, siku hiyo, siku hizo, siku moja, single, the boss, together, tra, usiku, ' +
  'vijana, vizuri, wallet, ziada';
