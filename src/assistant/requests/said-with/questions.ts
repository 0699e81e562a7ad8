/** What is asked of them, and what shall be done with them. */
export const QUESTIONS = {
  or: 'ama, au, or',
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
    'against, compare, compared, comparison, dhidi ya, difference, difference between, kulinganisha, linganisha, side by side, ' +
    'tofauti, tofauti ya, ulinganishe, ulinganisho, versus, vs',
  /** It rose or fell: since the time before. */
  changed: 'changed, decrease, decreased, gone down, gone up, increase, increased, trend, went down, went up',
  /** What one of them comes to, taken together. */
  average:
    'average, averages, avg, kawaida, kwa kawaida, kwa wastani, mean cost, on average, the mean, wastani, wastani wa',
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
    'milioni ngapi, nauli, pesa ngapi, price, put together, quantity, quantity of, sh ngapi, shilingi ngapi, shingapi, ' +
    'shngapi, sum, sum of, sum them up, sum up, sums, taken together, thamani, thamani gani, thamani ya, ' +
    'thamani yake, the sum, the sum of, total, total at the bottom, total at the end, valuation, value, what quantity, worth',
  which: "kipi, what's, whats, gani, zipi, ipi, upi, yupi, lipi, yapi, wapi hao, wepi, zepi, which, what, nini",
  who: 'akina nani, anaitwa nani, anaitwaje, kina nani, nani, ni kina nani, wanaitwaje, who, whoever, whom, whose',
  records: 'data, historia, historia ya, history, history of, record, records, rekodi, rows',
  details:
    // How much of it there is: "makopo mangapi?"
    'boksi, maboksi, katoni, kopo, makopo, dumu, madumu, ndoo, vipande, pcs, pieces, cans, tins, drums, boxes, ' +
    'detail, details, kwa ajili gani, kwa ajili ya nini, kwa kazi gani, la nini, maelezo, reason, reasons, sababu, sababu yake, ' +
    'sababu zao, ya nini, ya vitu gani, za nini, za vitu gani',
  where:
    "pande zipi, pande gani, how far, current place, present place, miji, miji yao, cities, towns, eneo, maeneo, eneo gani, upande gani, whereabouts, nchi gani, mji gani, mkoa gani, which country, which town, stage gani, stage, hatua gani, sehemu gani, wapi, where, where's, wheres, location, mahali, iko wapi, yuko wapi, gps, position, tracking",
  when:
    'date, hadi lini, lin, lini, mpaka lini, saa ngapi, siku gani, siku ipi, tarehe, tarehe gani, tarehe ipi, ' +
    'tarehe ngapi, until what date, until when, what date, what day, what time, when, which date, which day',
  why: 'kwa nini, kwanini, mbona, sababu gani, why',
  last:
    'hivi karibuni kabisa, hivi karibuni zaidi, karibu zaidi, karibuni kabisa, karibuni zaidi, last, last paid, ' +
    'last time, latest, mara ya mwisho, most recent, mwisho, newest, ya mwisho, mpya kabisa, mpya zaidi',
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
    'another, any other, else, jingine, kingine, lingine, mengine, nyingine, other, other ones, others, the other, ' +
    'the others, the rest, vingine, wengine, zingine',
  // Said of what was spoken of before.
  that:
    'chake, chao, hao, hawa, hayo, he, her, hicho, hii, hili, hilo, him, his, hiyo, hizi, hizo, humo, humu, huo, huyo, ' +
    'huyu, ile, it, its, kwake, kwao, lake, lao, lenyewe, she, that one, their, them, these, they, this list, ' +
    'those, ule, vyake, vyao, wake, wale, wao, yake, yao, yeye, yule, zake, zao, zile',
} as const;
