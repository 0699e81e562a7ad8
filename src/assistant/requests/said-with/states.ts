/** How the records stand that are meant, and which of them come first. */
export const STATES = {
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
  inUse: 'in service, in use, operational, operating, roadworthy, working, yanayotumika, zinazotumika',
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
    'came back, come back, coming back, has it returned, is he home, is it back, is it home, heading back, heading home, on its way back, on the way back, ' +
    'on the way home, on their way back, return, return journey, return leg, return trip, return trips, returning, ' +
    'way back, way home',
  late:
    'behind on, behind with, delayed, due date, imepita due, late, overdue, past due, past the due date, past their due date, ' +
    'wamepitisha muda, yaliyopita due, zilizopita due, zimepita due, zimepitisha muda',
  standing:
    'are just sitting, at the same place, in the same place, in one place, in one spot, have not moved, havent moved, just sitting, not moved, not moving, ones sitting, parked, ' +
    'stopped, stuck',
  began: 'began, haijasomwa, hazijasomwa, mapya, mpya, new, sijasoma, start, started, starts, unread',
  noPhone: 'no phone, no phone number',
  noEmail: 'no email, no email address',
  noTin: 'no tin',
  noAddress: 'no address',
  inactive:
    "off duty, not working, not in service, out of service, not in use, aren't active, isn't active, arent active, " +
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
  seen: 'last seen, last spotted, last tracked, last update, latest update, spotted, update ya mwisho',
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
    'available, bure, doing nothing, empty, free, haina kazi, halina kazi, hazina kazi, huru, idle, sitting idle, tayari kwa mzigo, ' +
    'tupu, yanayosubiri mzigo, zinazosubiri mzigo',
  without:
    'isiwe na, zisiwe na, yasiwe na, wasiwe na, nikiacha, nikitoa, tukiacha, tukitoa, ' +
    "missing, lacking, lacks, lack, unassigned, not attached, not coupled, not hooked, not given, not assigned, not been assigned, nobody, nobody assigned, don't have, doesn't have, do not have, does not have, haven't got, hasn't got, " +
    'ukiondoa, tukiondoa, nikiondoa, visivyo, kisicho, apart from, other than, exclude, excludes, minus, less, isipokuwa, ispokuwa, kasoro, except, excluding, ukitoa, ukiacha, yasiyo, zisizo, lisilo, isiyo, asiye, wasio, asiyekuwa, wasiokuwa, isiyokuwa, zisizokuwa, yasiyokuwa, lisilokuwa, ' +
    'hayana, hazina, haina, hana, hawana, halina, hayapo, hazipo, haipo, halipo, hawapo, hayupo, hayako, haziko, haiko, haliko, hawako, hayuko, without, bila',
  loading:
    'being loaded, kwenye upakiaji, not departed, not left, not set off, loading, picking up a load, picking up cargo, picking up goods, ' +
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
  payHabit: 'bad payers, good payer, good payers, late payers, payment habits, slow payers',
  /** Of whom there is no record. */
  nothing:
    'a cent, a shilling, a single cent, anything, at all, chochote, hata mara moja, hata senti, hata senti moja, ' +
    'hata shilingi, hata shilingi moja, nothing, senti moja',
  topUps:
    'kuongeza salio, kuongezea salio, kuweka salio, refill, refilled, supplier top up, supplier top ups, supplier topup, supplier topups, top up, top ups, ' +
    'topped up, topping up, topup, topups',
  made: 'billed, sent out, created, made, raise, raised',
  atBorder:
    'at the border, boda, border, border clearance, clearance, foleni, mipaka, mipakani, mpaka, mpakani, ' +
    'not crossed, not yet crossed, queue, to cross, to cross the border, yet to cross',
  goingTo:
    'destination, en route to, going only, going to, headed, headed for, headed to, heading, heading back, heading to, ' +
    'kwenye njia ya kwenda, njia ya kwenda, ya kwenda, za kwenda',
  comingFrom:
    'coming from, inatoka, inayotoka, linatoka, ya kutoka, yanatoka, yanayotoka, za kutoka, zinatoka, zinazotoka',
  notPosted:
    'bila location, bila position, bila update, haina update, halina update, hazina update, havent posted, no location, no position, no update, not posted, not reported, ' +
    'not updated, stale, without location, without position',
  expired:
    'expired, haijahuishwa, havent been renewed, havent renewed, hayajahuishwa, hazijahuishwa, nobody has renewed, ' +
    'nobody renewed, not been renewed, not renewed, out of date',
  expiring:
    'end, ending, ends, karibu kuisha, karibu kwisha, expire, expires, expiring, expiry, hai, halali, kikomo, renew, renewal, renewals, ukomo, ' +
    'valid',
  /** It is still to come. */
  arrives:
    'arrival time, arriving, due in, due to arrive, due to reach, expected in, expected to reach, eta, expected arrival, expected to arrive, will arrive, will reach',
  arrived:
    'after arriving, arrived, baada ya kufika, came back to, come back to, get there, get to, got there, got to, ' +
    'gotten to, has got to, has gotten to, have got to, have gotten to, mwisho wa safari, reach, reached',
  notOffloaded: 'bado kushusha, havent offloaded, not offloaded, not unloaded, not yet offloaded, not yet unloaded',
  notArrived:
    'havent been sent, havent been submitted, not arrived, not been sent, not been submitted, not sent, ' +
    'not submitted, not yet arrived',
  least:
    'reorder, reordering, restock, restocking, low on, about to finish, about to run out, at the bottom, bottom, almost empty, almost finished, almost gone, anza na mdogo, anza na ndogo, ' +
    'chache, cheap, cheaper, cheapest, chini kabisa, chini zaidi, dogo, fewest, kidogo, kidogo kabisa, kidogo zaidi, ' +
    'kwa udogo, least, low, lower, lowest, machache, mbaya, mbaya zaidi, mdogo, michache, nafuu, ndogo, ' +
    'ndogo kabisa, nearly empty, nearly finished, nearly gone, rahisi, ran out, run low, run out, running low, ' +
    'running out, runs out, smaller, smallest, vichache, wa chini, wachache, wadogo, wadogo zaidi, ya chini',
  each:
    'each, every, group, group by, grouped by, kila, kila mmoja, kila moja, kwa kila, mmoja mmoja, moja moja, per, ' +
    'separately',
  most:
    'anza na kubwa, anza na mkubwa, bei juu, bei juu zaidi, best, better, bigger, biggest, biggest first, biggest one, ' +
    'bora, busiest, costlier, costliest, dearer, dearest, expensive, ghali, greater, heavier, high, higher, highest, ' +
    'highest first, in the lead, leading, juu kabisa, juu zaidi, kikubwa, kikubwa zaidi, kuanzia kubwa, kuanzia mkubwa, kubwa, ' +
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
} as const;
