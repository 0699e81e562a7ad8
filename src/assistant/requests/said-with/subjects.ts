/** What a question or an order is about. */
export const SUBJECTS = {
  invoices:
    'ankara, bili, bill, bills, inv, invoice, invoice number, invoice numbers, invoices, invoicing, ' +
    'namba ya invoice, namba za invoice',
  orders: 'agizo, maagizo, manunuzi, oda, order, orders, stock order, stock orders',
  trips:
    'cargo, carry, carrying, container, containers, goods, hauling, journey, journeys, kazi, kontena, load, loads, makontena, mizigo, mzigo, ' +
    'route, routes, ' +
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
  /** What drivers ask for the stages of a trip. */
  mileage: 'milage, mileage, mileages, millage',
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
    'ask for, asked for, asked money for, asked us for, asking for, asking money, asking money for, asks for, ' +
    'asks money for, has asked for, maombi, ombi, request, requested, requests, waombaji',
  broken:
    'any problem reported, any problems reported, any reported problem, at the garage, bovu, break down, ' +
    'breakdown, breakdowns, hitilafu, broke, broke down, broken, garejini, gerejini, imekufa, in repair, in the garage, ' +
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
  ways: 'by destination, by route, each route, kila route, kwa kila njia, kwa kila route, kwa njia, kwa route, njia, per destination, per route',
  kinds:
    'aina, aina gani, brand, brands, breakdown by, by type, categories, category, fungu, kind, kind of, kinds, ' +
    'kinds of, kundi, kwa aina, kwenye nini, katika nini, make ya, makundi, mchanganuo, mchanganuo wa, model, modeli, models, muundo, ' +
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
    'akiba, are left, balance, balances, credit at, credit do we, credit left, credit with, credit yetu, tuna credit, dola tulizonazo, ' +
    'dola tunazo, dola zetu, dollars do we have, dollars we have, has left, have left, is left, is left to pay, ' +
    'left in, left on, left over, left to pay, left with, lying, lying at, lying with, masalio, mfuko, mifuko, on account at, on account with, ' +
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
    'kazi za pesa, kipato, mapato, mauzo, revenue, sales, selling, takings, turnover, we sold',
  profit:
    'after costs, after expenses, baada ya gharama, baada ya kuondoa gharama, baada ya kutoa gharama, ' +
    'baada ya matumizi, faida, gross profit, inalipa au hailipi, inalipa au la, linalipa au halilipi, made money, make money, making money, margin, margins, net profit, ' +
    'paying off, pays off, profit, profit and loss, profitable, worth it',
  loss: 'hasara, lose money, lost money, losing money, loss, losses, unprofitable',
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
  owed: "has to pay, have to pay, has left to pay, customers owing, clients owing, accounts receivable, receivable, owe, owes, owed to us, owe us, owes us, owing us, owing, receivables, not paid us, hasnt paid, havent paid, hasn't paid, haven't paid, did not pay, didn't pay, didnt pay",
  owing:
    "we have to pay, we must pay, we haven't paid, we havent paid, we have not paid, haven't we paid, havent we paid, have we not paid, " +
    'accounts payable, payable, we are owing, are we owing, we owe, do we owe, do they want from us, they want from us, wants from us, payables, deni letu, madeni yetu, our debts, our debt',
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
    'position, overview, report, ripoti, status, summary, taarifa, tatizo lolote, the position with, what is going on with',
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
    'allowance, allowances, driver allowance, driver allowances, hela ya njia, hela ya njiani, ' +
    'pesa ya njia, pesa ya njiani, posho, posho ya dereva, posho za madereva, road money, trip money',
} as const;
