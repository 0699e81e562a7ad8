/*
 * Checks how the assistant understands a message that leans on what was said before it: whole
 * talks in Swahili and English are played through `says`, and the text that comes back is held
 * against an expected one. Each test starts a talk of its own, so nothing that was spoken of
 * carries over, while the books are built once and shared by all tests. Most cases stand in
 * tables, from a single message up to a long talk, and expect only the start of a reply or a part
 * of it. The figures in the expected texts are those of the shared books, so changed data shows
 * here as well.
 */
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { createSide } from '../../../../review-service/side';
import { startTalk } from '../../../../test/talk';

// Runs once, and only when the whole module has been loaded. The books, the month below and all
// tables of cases are therefore made before the timers are replaced, and whatever is said in a
// talk comes after it. Something that must already see the fake timers can't be moved up to the
// top of the module.
beforeAll(() => {
  // A `setTimeout` of the code under test no longer fires by itself, so nothing that was put off
  // can run into a later test or keep the run waiting. The tests below don't advance the timers
  // themselves, so a reply must not depend on a timer that nobody moves on: its `await` would end
  // in the timeout of the test.
  jest.useFakeTimers();
});

/** Questions write nothing, so all are asked of the same books. */
const books = createSide('live');

/**
 * The number of the month after the present one, as somebody would say it: "mwezi wa 1". It counts
 * from the first day, because from there 31 days end in the very next month, however long this one
 * is: 1 December gives 1 January, and 1 February gives 3 or 4 March. From 30 January they would
 * skip February. `Number` turns "01" into 1. One row of the large table puts it into its message,
 * and that table is built while the module loads, so this must stand above it.
 */
const NEXT_MONTH = Number(addCalendarDays(`${businessDay().slice(0, 7)}-01`, 31).slice(5, 7));

// A name that fits two owners is asked back, and the message that then chooses one of them is no
// new question: it completes the one that is still open. So the kind of report and the month must
// come from the first message, and the person from the second.
test('two owners of one name are two, and whoever is chosen answers what was asked', async () => {
  // The books are handed in and not created anew, while the talk is a new one: it knows nothing of
  // what other tests have said. That lets the tests run in any order, or alone, as long as none of
  // them changes the books.
  const talk = startTalk('CEO', books);
  // The owners and trucks are read from the same records from which the assistant answers. Phone
  // numbers and plates are looked up there instead of being written into the test, so other plates
  // or numbers in the data don't break it, as long as two owners still share the name.
  const { owners, trucks } = talk.side.records;
  // Takes the first two bearers of the name, in the order of the records. With fewer than two,
  // `second` would be undefined, its phone number below would be written as "undefined", and the
  // test would fail at the missing text instead of passing for one owner.
  const [first, second] = owners.filter(({ full_name }) => full_name === 'Kassim Kessy');
  // Mixes an English word, a Swahili phrase and a month. The month is said only here, and nothing
  // later in the talk repeats it, so the heading that is checked further down can have it from no
  // other message.
  const asked = await talk.says('report ya Kassim Kessy october');
  // Both names read the same, so the phone number is what lets the user tell one owner from the
  // other. Each of the two has to be in the reply; a reply that had quietly settled for the first
  // one would lack the second number.
  for (const owner of [first, second]) expect(asked.message).toContain(`${owner?.phone_number}`);
  // A set drops what is there twice, so this asks for three suggestions that all differ. Two
  // buttons with the same text, which is what one gets by offering the bare name for both owners,
  // would shrink the set to 2 and fail. Repeated ones beyond the three would go unnoticed, and
  // what the three say is left open.
  expect(new Set(asked.suggestions).size).toBe(3);
  // One truck for each of the two, in the same order as the owners above: `own` belongs to the one
  // who is going to be chosen, `other` to the one who isn't. `find` stops at the first truck of an
  // owner, which is enough, since any of his plates tells him apart.
  const [own, other] = [first, second].map((owner) => trucks.find(({ owner_id }) => owner_id === owner?.id));
  // Says "the owner of truck ..." instead of the name, which would fit both again. The leading "T
  // " is cut from the plate, because people leave it out when they speak: "T 123 ABC" is said as
  // "123 ABC". The choice has to be understood without it.
  const { message } = await talk.says(`mwenye gari ${own?.registration_number.replace(/^T /, '')}`);
  // The reply has to begin with the profit ("Faida") of that owner for October, though the last
  // message spoke neither of a report nor of a month. The anchor `^` matters: a second question
  // back, or an answer about the truck alone, would not start this way.
  expect(message).toMatch(/^Faida — Kassim Kessy · October 2026: /);
  // The heading can't show which of the two was taken, as it has only the name they share. The
  // plate of the chosen owner's truck shows it, and here the full plate is expected again, with
  // the "T" that the message left out.
  expect(message).toContain(`${own?.registration_number}`);
  // The counterpart of the line above. Without it, a report that threw the trucks of both owners
  // together would pass, since it has the right plate as well.
  expect(message).not.toContain(`${other?.registration_number}`);
  // Starts another subject in the same talk, the trips of a driver. The question back and its
  // choice are settled by now and must not get hold of this message. Its reply isn't checked here;
  // it is only the ground for the next one.
  await talk.says('safari za Frank Makame');
  // "When did the last one leave" names nobody, so the driver can only come from the message
  // before. The text is expected with a space on either side: it has to stand as one detail within
  // a line, the driver of the trip that is told, and not merely at the end of a heading.
  expect((await talk.says('ya mwisho aliondoka lini')).message).toContain(' dereva Frank Makame ');
});

// Asks for a sum over two answers that were given one after the other. The last answer alone is
// the tempting mistake, as it is the most recent one and would give a plausible figure.
test('both together are both months, and never the last one alone', async () => {
  // A new talk, so that "both" can mean nothing but the two months that are named in the next two
  // messages.
  const talk = startTalk('CEO', books);
  // "Invoices of the customer, of last month": sets the list, the customer and the first time. The
  // two messages that follow say neither the list nor the customer again.
  await talk.says('invoice za Twiga Tiles za mwezi uliopita');
  // "And those of this month?" changes only the time. The answer to it is about this month alone,
  // so last month must still be remembered beside it when the next message asks for both.
  await talk.says('na za mwezi huu?');
  // "All two of those, how much is the sum": the word for "two" is what reaches back beyond the
  // last answer. Nothing else in the message says which months, which list or whose invoices are
  // meant.
  const { message } = await talk.says('hizo zote mbili jumla ni ngapi');
  // The heading has the two months as one stretch, the earlier one first, with a dash between
  // them. That differs from the form in which two times are held against each other, where
  // "Invoice:" is followed by a line for each time, as in several rows further down. A sum wants
  // the one stretch.
  expect(message).toMatch(/^Invoice — Twiga Tiles · mwezi uliopita – mwezi huu: /);
});

// A question about one record in between doesn't take the place of the list. When the user then
// says "all of those", he goes back to the list from which the record came, with everything that
// had chosen its rows.
test('below one record of a list, all of those are that list, and a file has them all', async () => {
  // Two such detours are played in one talk, first with invoices and then with orders. The second
  // one also shows that the list of the first is no longer in the way.
  const talk = startTalk('Accountant', books);
  // Asks whether a customer owes anything. The word "unpaid" isn't said, but the list that answers
  // is that of the unpaid invoices, and the file below has to be limited in the same way.
  await talk.says('Baobab wanadaiwa?');
  // Steps down to one invoice by its number and asks for its truck. From here on the latest thing
  // spoken of is a single record, and a file of "all" could wrongly hold just that one.
  await talk.says('HL-0380 ni ya gari gani?');
  // "Give me all those as pdf". The brackets in the reply tell the filter of the file: unpaid, and
  // the customer of the first message. Both must come from the list above the single invoice. Only
  // this part is compared, as the number of rows in front of it is not the point here.
  expect((await talk.says('nipe hizo zote pdf')).message).toContain('(unpaid, Baobab Timber)');
  // The same again with a supplier's orders that haven't been paid. Here the limit is said in
  // words, unlike above, where it came from the verb "to owe".
  await talk.says('order za Gurudumu ambazo hazijalipwa');
  // One order by its number, asked for its date. It plays the part that the single invoice played
  // before: a step down that mustn't narrow what follows.
  await talk.says('SO-0122 ni ya lini');
  // "All, how much in total" has no word for orders, for the supplier or for what is unpaid. The
  // heading has to have all three, and the anchor makes sure that it is this list that opens the
  // reply, not the single order.
  expect((await talk.says('zote jumla ngapi')).message).toMatch(/^Order hazijalipwa — Gurudumu Tyres: /);
});

// Both second messages ask how many people said or complained of something, which the list before
// them doesn't tell. Their "how many" alone would fit nearly any list, so the danger is an answer
// that counts the rows of the first question and looks right. The two values of a row fill the two
// `%s` of the title.
test.each([
  ['Nani ameomba mafuta ya ziada?', 'wangapi wamesema daraja limefungwa'],
  ['magari yaliyo Ndola', 'wamelalamika wangapi'],
])('"%s" is no answer to "%s" behind it', async (first, next) => {
  // Made anew for each row, so the second row has no trace of the first in its memory.
  const talk = startTalk('CEO', books);
  // The first message has to be sent although its reply isn't looked at: without a list above it,
  // the second message would have nothing to be mistaken for a follow-up of, and the test would
  // prove little.
  await talk.says(first);
  // The expected words say that no answer was found to that question. An honest "not found" is the
  // wanted result here and not a failure. `toContain` leaves room for whatever else the reply
  // offers around it.
  expect((await talk.says(next)).message).toContain('Sijapata jibu la swali hilo');
});

// Asks for a price that no record holds, since the papers in question haven't been renewed yet.
// What can be told is an estimate from what the same papers cost the last time.
test('what papers cost the last time tells what they will cost', async () => {
  // The talk begins with the list of papers, because the price is asked without saying of what:
  // the list has to supply both the kind of paper and which ones they are.
  const talk = startTalk('CEO', books);
  // "Insurances that end next month": chooses the papers by a time that lies ahead. That time says
  // which papers are meant, and must not be taken for the days on which money was spent.
  await talk.says('bima zinazoisha mwezi ujao');
  // "The price of renewing". The reply has to call itself an estimate at the prices of the last
  // time before it gives a sum in shillings, so that nobody takes it for a bill. The sum itself is
  // left out of the check.
  expect((await talk.says('bei ya kurenew')).message).toContain('Makadirio, kwa bei za mara ya mwisho: TZS ');
});

// "The last one" limits a list to a single row. Once the user names days instead, that limit has
// to go, or he would get one invoice of last month and believe that there was only one.
test('days that are named below the latest record have all of theirs', async () => {
  // Needs two steps: one that sets the limit, and one that ought to lift it while it keeps the
  // customer.
  const talk = startTalk('Accountant', books);
  // Makes sure that the limit was really set: the heading says "(ya mwisho)", the latest one, at
  // the end of its line. If this mark were missing already here, the check at the end of the test
  // would pass without proving anything.
  expect((await talk.says('invoice ya mwisho ya Kopa Ridge')).message).toContain(' (ya mwisho)\n');
  // "Those of last month", in the plural and without a customer. Only the time is new.
  const { message } = await talk.says('za mwezi uliopita');
  // The customer stays from the message before, by his full name, though the user had said just a
  // part of it, and the month has come in. The colon right behind the month shows that nothing
  // else limits the list.
  expect(message).toMatch(/^Invoice — Kopa Ridge Mining · mwezi uliopita: /);
  // Looks through the whole reply and not only its heading, so the mark of the single latest
  // record can't turn up further down either.
  expect(message).not.toContain('(ya mwisho)');
});

// One truck is carried through a talk in which it is named only once. The last message is the test
// of the other side: it looks like a follow-up, but it names something of its own, and then the
// truck has to be let go.
test('a follow-up is about the truck that was spoken of, and only when it names nothing else', async () => {
  // The four messages belong to one talk and are told in this order. The last check means
  // something only because the truck is still the latest thing spoken of when it is made.
  const talk = startTalk('CEO', books);
  // "Who is the driver of ...?" brings two things into the talk, a truck and its driver. The next
  // messages go on with either of them.
  await talk.says('Nani ni dereva wa T 103 DQC?');
  // "Call the driver for me": which driver it is follows from the truck, so the plate has to be in
  // the reply. How the assistant answers a wish that it should call somebody is left open here.
  expect((await talk.says('mpigie dereva')).message).toContain('T 103 DQC');
  // "And where is he?" speaks of the person, but the reply has to start with the truck, as that is
  // what has a place in the records. The anchor excludes a reply that begins with the driver's
  // details once more.
  expect((await talk.says('na yuko wapi?')).message).toMatch(/^Lori T 103 DQC/);
  // "Where is the office?" has the same question word as the message before it, but names its own
  // subject. Only the absence of the plate is checked: whatever is said of the office, the place
  // of the truck would be a wrong answer that sounds right.
  expect((await talk.says('Ofisi iko wapi?')).message).not.toContain('T 103 DQC');
});

// Each row is a talk of two messages and the start of the reply to the second. The first sets a
// list, a record, a truck or a firm; the second replaces, narrows, leaves out or adds a part, or
// asks something else of the same rows. Comments between the rows tell the rule for those below
// them. To add a case, give as much of the reply as shows the rule: a heading that ends in ": "
// also proves that no further limit slipped in, while one that stops earlier leaves that open.
test.each([
  // Below one trip, what it has cost is asked of that very one.
  ['where is the karanga load to lilongwe', 'how much diesel did it take', 'Gharama za Diesel — 1103-1: 1 '],
  ['mzigo wa Safina wa kwenda Lubumbashi umefika wapi', 'dereva alipewa posho ngapi', 'Gharama za posho — 1243-1: 1 '],
  // One kind of what was told takes the place of the others, and a limit isn't the list of what it names.
  ['linganisha November na December, mapato na gharama', 'gawanya gharama kwa aina', 'Gharama:\n• November 2026: '],
  ['linganisha November na December kwa ujumla', 'mapato tu', 'Invoice:\n• November 2026: '],
  ['what took the most money this month', 'and for QIM trucks only', 'Gharama — QIM TRANSPORT · mwezi huu, '],
  ['matengenezo ya T 575 DRU mwezi huu', 'garage gani ilitengeneza', 'Gharama za matengenezo — T 575 DRU · '],
  ['malipo ya benki yaliyo pending', 'wenye magari tumewalipa ngapi mwezi huu', 'Miamala ya wamiliki wa lori — '],
  [
    'maombi ya Juma Mwinyi yanayosubiri',
    'na zile za wenye magari?',
    'Maombi ya malipo ambayo hayajaidhinishwa, ya wamil',
  ],
  ['T 402 DAB imefika Ndola lini', 'who else is waiting in ndola', 'Safari zilizo wazi — Ndola · bila T 402 DAB: 3 '],
  // What is asked of each row is told of the rows on the screen, by their list or by their trucks.
  ['invoice kubwa tatu za Desemba', 'wateja ni nani', 'Invoice — December 2026: wateja 3\n'],
  ['Safari zilizoisha wiki hii', 'zilichukua siku ngapi', 'Safari zilizofungwa — wiki hii: '],
  ['Maombi ya mafuta ya madereva', 'wanaelekea wapi', 'Safari zilizo wazi — T '],
  ['spare zilizonunuliwa mwezi huu', 'nani aliziingiza kwenye mfumo', 'Gharama za spare parts — mwezi huu: aliandika '],
  ['Order za Gurudumu', 'nini kilinunuliwa', 'Order — Gurudumu Tyres: 13'],
  ['Trucks loading in Lilongwe', 'who owns it', 'Safari zilizo wazi, zinazopakia — Lilongwe: mmiliki '],
  ['T 744 DBK ishafika?', 'ilifika lini tunduma', 'Safari zilizo wazi — T 744 DBK: 20'],
  ['T 381 DZB ipo wapi', 'mteja ni kopa si ndio?', 'Ndiyo.\n'],
  ['Malori yaliyopo Ndola', 'yameshusha yote?', 'Safari zilizo wazi — Ndola: zilizoshusha '],
  ['Pwani wameshalipa QT-0352?', 'ile nusu ililipwa lini', 'Malipo yaliyopokelewa — '],
  ['Posho za madereva za jana', 'nani na nani', 'Gharama za posho — jana: madereva 5\n'],
  // The trip stays the one that was spoken of, the days those, and whoever is in a list has rows there.
  [
    'safari 1203 imetugharimu kiasi gani',
    'tumewachaji Pwani ngapi',
    'Invoice — Pwani Clearing & Forwarding · 1203: 1 ',
  ],
  ['gari gani limetumia dizeli nyingi mwezi huu', 'limeenda safari ngapi', 'Safari — T 636 DEX · mwezi huu: '],
  [
    'linganisha gharama za T 105 DYL mwezi huu na uliopita',
    'tairi ilinunuliwa lini',
    'Gharama za matairi — T 105 DYL · ',
  ],
  [
    'salio la benki',
    'Hapana usitume kwa email, nipe file tu',
    '✓ 9 mstari kutoka Salio la benki — ime-export kama PDF.',
  ],
  // Why somebody is left out chooses nothing
  [
    'unpaid invoices by customer',
    'leave out Baobab, they pay in January',
    'Invoice hazijalipwa — bila Baobab Timber: ',
  ],
  ['diesel ya kila gari mwezi huu', 'anayetumia sana awe juu', 'Gharama za Diesel — mwezi huu, kubwa zaidi:\n'],
  ['Madeni ya zaidi ya siku 30', 'Jengo wamo?', 'Invoice hazijalipwa — Jengo Cement Works · zaidi ya siku 30: '],
  // What is wanted of the rows is told of these rows.
  [
    'gharama za safari za Kigali mwezi huu',
    'wastani kwa safari moja ni ngapi',
    'Gharama — Kigali · mwezi huu, wastani: ',
  ],
  ['diesel ya T 764 DHM mwezi uliopita', 'jumla ya lita?', 'Gharama za Diesel — T 764 DHM · mwezi uliopita: lita '],
  ['tuna tairi ngapi store', 'kitu gani kinakaribia kuisha', 'Stock, ndogo zaidi:'],
  // What is left to pay of salaries is theirs, and "he" below many is whoever the message names.
  ['jumla ya mishahara ya december', 'bado hatujalipa ngapi', 'Mishahara ambayo haijalipwa — December 2026: '],
  ['mishahara ya mwezi huu jumla ngapi', 'imebaki ngapi', 'Mishahara ambayo haijalipwa — mwezi huu: '],
  [
    'any drivers asking for extra diesel?',
    'thomas kapinga called me about his, why does he need that much',
    'Maombi ya diesel — Thomas Kapinga: Detour ',
  ],
  // Below one record, whoever counts those of some days wants all of them.
  ['HL-0383 imelipwa?', 'jana tulitoa invoice ngapi', 'Invoice — jana: 2 '],
  ['trip 1238 imefika wapi', 'safari ngapi zimeanza wiki hii', 'Safari zilizoanza — wiki hii: 10 '],
  ['order SO-0121 imelipwa?', 'orders ngapi tumeagiza mwezi huu', 'Order — mwezi huu: 12 '],
  // The largest of the requests that were told, and not of all there ever were.
  [
    'advance gani hazijapitishwa',
    'nani kaomba kubwa zaidi',
    'Maombi ya malipo ambayo hayajaidhinishwa, ya advance, kubwa zaidi:',
  ],
  ['requests zinazosubiri approval', 'show me the diesel ones', 'Maombi ya diesel ambayo hayajaidhinishwa: 3'],
  ['maombi ya diesel yanayosubiri', 'na tuliowakubalia ni akina nani', 'Maombi ya diesel yaliyoidhinishwa: 2'],
  ['maombi ya diesel yanayosubiri', 'wanaomba lita ngapi jumla', 'Maombi ya diesel ambayo hayajaidhinishwa: lita 480 '],
  [
    'unpaid invoices of Jengo Cement',
    'wastani zimekaa siku ngapi',
    'Invoice hazijalipwa — Jengo Cement Works, wastani: siku ',
  ],
  ['trela T 787 EGP iko wapi', 'limekaa hapo toka lini', 'Safari zilizo wazi — T 787 EGP: Kasumbalesa tangu '],
  ['T 879 DTL iko wapi', 'bado tu? tangu juzi yuko hapo', 'Safari zilizo wazi — T 879 DTL: Kasumulu tangu '],
  ['bima zilizoisha', 'za kichwa tu, sio trela', 'Hati za bima, zilizoisha, za vichwa: '],
  [
    'unpaid orders of Kibaha Tyre Centre',
    'if we pay SO-0099 how much will be left?',
    'Order hazijalipwa — Kibaha Tyre Centre · bila SO-0099: 4 ',
  ],
  [
    'Order za Fundi Truck Spares hazijalipwa',
    'nikilipa ya kwanza zinabaki ngapi',
    'Order hazijalipwa — Fundi Truck Spares · bila SO-0123: 3 ',
  ],
  ['nifungulie gari T 744 DBK', 'hapana nilitaka safari zake', 'Safari — T 744 DBK: '],
  ['Kopa wamelipa leo?', 'wamebakiza zipi', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ['gharama za Kigali mwezi huu', 'ni magari mangapi hayo', 'Gharama — Kigali · mwezi huu: lori '],
  [
    'gharama za kutoka Lubumbashi mwezi huu',
    'safari ngapi za kwenda hizo',
    'Gharama — Lubumbashi · mwezi huu: safari ',
  ],
  ['Kopa Ridge wanadaiwa ngapi', 'kalipa lini mara ya mwisho', 'Malipo yaliyopokelewa — Kopa Ridge Mining: '],
  // Days that are named or were spoken of hold, and whoever was left out of the others is part of all.
  ['nani alilipa jana', 'nani mwingine leo', 'Malipo yaliyopokelewa — leo: '],
  ['gari gani ilitumia mafuta mengi mwezi huu', 'na posho zake?', 'Gharama za posho — T 636 DEX · mwezi huu: '],
  ['gari gani ilitumia mafuta mengi mwezi huu', 'ya pili imeenda safari ngapi', 'Safari — T 764 DHM · mwezi huu: '],
  // Where a truck was chooses nothing of what its customer owes, also in a file.
  [
    'trucks of Jengo at Kasumbalesa',
    'their debts as excel',
    'Exported 13 invoice row(s) to Excel (unpaid, Jengo Cement Works)',
  ],
  ['Barabara ya Iringa imefunguliwa?', 'Jinsi ya balance transfer?', 'Balance transfer (supplier'],
  // They are left out of what was asked before it was narrowed, or named by what they did.
  ['posho za mwezi huu', 'ukitoa diesel jumla ngapi', 'Gharama bila za Diesel — mwezi huu: '],
  [
    'which customers have unpaid invoices',
    'exclude the ones that paid something today',
    'Invoice hazijalipwa — bila paid something today: 16 ',
  ],
  // Whoever says what he didn't mean asks for the other, and a name is that of whoever was told.
  [
    'nipe invoice ya mwisho ya Mlima',
    'si hiyo ya mwanza, ile ya bujumbura',
    'Invoice — Mlima Steel & Pipes · Bujumbura: 1 ',
  ],
  ['Wapi Fatuma?', 'Fungo sio Ngowi', 'Lori — Fatuma Fungo: ipo '],
  // What is turned down reaches to the end of its clause, and what is named behind it is meant.
  ['nifungulie gari T 744 DBK', 'hapana nilitaka safari zake', 'Safari — T 744 DBK: '],
  ['fungua ukurasa wa ankara', 'sio hiyo, namaanisha za Mlima Steel peke yake', 'Invoice — Mlima Steel & Pipes: '],
  ['T 744 DBK iko wapi', 'siyo hiyo bwana, T 490 DBT', 'Lori T 490 DBT'],
  ['Agnes yuko wapi', 'si Bakari, Ndunguru', 'Lori — Agnes Ndunguru: '],
  ['diesel costs this month', 'no I wanted tyres, not diesel', 'Gharama za matairi — mwezi huu: '],
  ['invoice za Novemba', 'wrong month, I meant October', 'Invoice — October '],
  ['bima zilizoisha', 'ya kichwa tu sio trela', 'Hati za bima, zilizoisha, za vichwa: '],
  // Behind a no, others may be wanted, or what was shown after all.
  [
    'nitumie invoice za Safina',
    'hapana, nitumie za Karanga',
    'Nitatumia barua pepe invoice list:\nFilter: all, Karanga',
  ],
  [
    'nitumie invoice za Safina',
    'no, send me those of Karanga',
    'Nitatumia barua pepe invoice list:\nFilter: all, Karanga',
  ],
  ['nitumie invoice za Safina', "no that's the right one, send it", 'Nitatumia barua pepe invoice list:'],
  ['invoice ya Safina ya tarehe 22', 'ni ya mwezi huu ndio, HC-0364', 'Invoice — Safina Cold Foods · HC-0364 '],
  // With nothing in its place, it is left out.
  ['makaratasi ya T 476 DMU yako sawa?', 'comesa haihusiki kwa mbeya bana. mengine?', 'Hati bila za COMESA — '],
  ['bima zilizoisha', 'sitaki za trela', 'Hati za bima, zilizoisha, bila za trailer: '],
  ['bima zilizoisha', 'trela hapana, vichwa tu', 'Hati za bima, zilizoisha, bila za trailer: '],
  ['gharama za mwezi huu', 'everything but diesel', 'Gharama bila za Diesel — mwezi huu: '],
  ['madeni ya wateja', "I don't want Kopa, I want Twiga", 'Invoice hazijalipwa — Twiga Tiles: '],
  ['madeni ya wateja', 'Kopa najua, wengine?', 'Invoice hazijalipwa — bila Kopa Ridge Mining: '],
  ['tuna magari mangapi', 'sio jumla, yanayofanya kazi tu', 'Lori yanayotumika: '],
  ['invoice za dola', 'sikutaka za dola', 'Invoice — TZS: '],
  [
    'trucks at the border',
    'I know about Tunduma. where are the others?',
    'Safari zilizo wazi, mpakani — bila Tunduma: ',
  ],
  ['diesel ya mwezi huu', 'T 636 DEX usiihesabu, ilikuwa na matatizo', 'Gharama za Diesel — bila T 636 DEX '],
  [
    'wateja wanaodaiwa',
    'Kopa na Mlima nimeshaongea nao, nipe wengine',
    'Invoice hazijalipwa — bila Kopa Ridge Mining · bila Mlima Steel & Pipes: ',
  ],
  [
    'wateja wanaodaiwa',
    'mbali na twiga na jengo',
    'Invoice hazijalipwa — bila Twiga Tiles · bila Jengo Cement Works: ',
  ],
  ['wateja wanaodaiwa', 'Kopa mwache kwanza', 'Invoice hazijalipwa — bila Kopa Ridge Mining: '],
  // Whoever owes little is left out by all that he owes, and not by each invoice
  [
    'wateja wanaodaiwa',
    'isipokuwa wale wa chini ya dola elfu thelathini',
    'Invoice hazijalipwa — kila mteja kuanzia USD 30,000: 96 ',
  ],
  [
    'who owes us money?',
    'except those who owe more than 40,000 dollars',
    'Invoice hazijalipwa — kila mteja hadi USD 40,000: 116 ',
  ],
  [
    'Magari yapi yapo Kasumbalesa',
    'yapi hayo yanaelekea Lubumbashi',
    'Safari zilizo wazi — Kasumbalesa · Lubumbashi: ',
  ],
  ['Magari yapi yapo Kasumbalesa', 'ya kurudi niache', 'Safari zilizo wazi, bila za kurudi — Kasumbalesa: '],
  ['topups za mwezi uliopita', 'ya mafuta tu', 'Miamala ya top-up za suppliers, ya Diesel — mwezi uliopita: 4 '],
  ['wateja wanaodaiwa', 'apart from Kopa who else owes us?', 'Invoice hazijalipwa — bila Kopa Ridge Mining: '],
  ['Hati zilizoisha', 'nataka insurance ya truck tu, hizo latra achana nazo', 'Hati za bima, zilizoisha, za vichwa: '],
  [
    'deni la Mto Copper',
    'Zilizopita due?',
    'Invoice hazijalipwa — Mto Copper Traders: 12 · TZS 3,550,000 + USD 30,950 (sawa na TZS 84,020,000)\n• Siku ya mwisho',
  ],
  ['supplier wa mafuta Tunduma ni nani', 'simu yake?', 'Nuru Petroleum Tunduma:'],
  ['gharama za mwezi huu', 'tayari nimeona hizo za diesel', 'Gharama bila za Diesel — mwezi huu: '],
  ['invoice HC-0364 ni ya lini', 'sasa ile ya tarehe 16', 'Invoice — Safina Cold Foods · 2026-12-16: '],
  ['T 744 DBK iko wapi', 'no, I wanted its trips', 'Safari — T 744 DBK'],
  ['wateja wanaodaiwa', 'nitumie email hiyo orodha, simu yangu inaisha chaji', 'Kwa barua pepe: '],
  [
    'Twiga wamebakiwa na ngapi',
    'sio zote, namaanisha zile za november',
    'Invoice hazijalipwa — Twiga Tiles · November ',
  ],
  // What is told of one row limits no question about others.
  [
    'magari ya HARBO LOGISTICS yaliyo bure',
    'hiyo moja haina dereva, ya CARRIERS je?',
    'Lori bila safari — HARBO CARRIERS: ',
  ],
  ['Kabanga kuna gari mbili sio?', 'zinabeba mizigo ya kina nani', 'Safari zilizo wazi — Kabanga: wateja 2'],
  ['Salio la wauza mafuta', 'yupi kabakiza kidogo', 'Salio la suppliers wa mafuta, ndogo zaidi:'],
  ['QIM dollars ina ngapi', 'na tukitoa elfu kumi na mbili tunabaki na ngapi', 'Inatosha: itabaki USD 45,539.'],
  ['Invoice za Kopa Ridge hazijalipwa', 'na Twiga Tiles?', 'Invoice hazijalipwa — Twiga Tiles: '],
  // Times that were held against each other
  ['linganisha diesel ya leo na jana', 'na juzi?', 'Gharama za Diesel:\n• juzi: '],
  ['linganisha invoice za leo na jana', 'kwa dola', 'Invoice — USD:\n• jana: '],
  ['gharama za diesel leo na jana', 'which station most', 'Gharama za Diesel — jana – leo, kubwa zaidi:'],
  ['Leo wenye magari wamelipwa ngapi?', 'the whole month', 'Miamala iliyotoka, ya wamiliki wa lori — mwezi huu: '],
  ['Elisha ameomba advance?', 'wengine waliomba ni nani', 'Maombi ya malipo ya advance — bila Elisha Mwakyusa'],
  ['Kopa Ridge wanadaiwa ngapi?', 'wengine je?', 'Invoice hazijalipwa — bila Kopa Ridge Mining: '],
  ['Safina Cold Foods wamelipa leo?', 'nyingine zilizobaki kwao?', 'Invoice hazijalipwa — Safina Cold Foods: '],
  // Asked of that very trip
  ['gharama za safari ya sasa ya T 816 DQV', 'na mteja tunamcharge ngapi', 'Invoice — 1066: 1 · '],
  ['Order za Gurudumu hazijalipwa', 'na Kibaha?', 'Order hazijalipwa — Kibaha Tyre Centre: 5 '],
  ['Hali ya mteja Kopa Ridge', 'wamelipa lini?', 'Malipo yaliyopokelewa — Kopa Ridge Mining: '],
  ['gharama za diesel wiki hii', 'na wiki iliyopita?', 'Gharama za Diesel — wiki iliyopita: '],
  ['Salio la Gurudumu', 'Wateja', 'Sawa — nimefungua Customers.'],
  [
    'harbo carriers na QIM nani kafanya safari nyingi mwezi huu',
    'na mapato yao',
    'Invoice — HARBO CARRIERS · QIM TRANSPORT · mwezi huu: ',
  ],
  // All that we owe them, and the bills that are still the suppliers'
  [
    'Mkuki Makambako tunadaiwa ngapi kwa diesel wiki hii',
    'deni lote kwao ni kiasi gani',
    'Tunadaiwa na Mkuki Energies',
  ],
  [
    'how much do we owe the fuel stations',
    'which one has the oldest unpaid bill',
    'Gharama za Diesel, ambazo hazijalipwa, ya zamani zaidi:',
  ],
  // A day keeps only what it has chosen
  ['gari zinazopakia leo ni zipi', 'zilizoshusha je', 'Safari zilizo wazi, zilizoshusha: '],
  ['lita ngapi za diesel amewekewa T 160 DXJ', 'yamelipiwa?', 'Gharama za Diesel — T 160 DXJ: '],
  ['nipe safari za T 928 DVC', 'ilikusanya invoice za shilingi ngapi', 'Invoice — T 928 DVC: '],
  ['salio la petty cash Tunduma', 'and when did we last top it up', 'Miamala iliyoingia — Petty cash Tunduma: '],
  ['order za Gurudumu', 'have these been paid?', 'Order — Gurudumu Tyres: '],
  ['Tanganika lek traders wanadaiwa ngapi', 'wamelipa lini?', 'Malipo yaliyopokelewa — Tanganyika Lake Traders: '],
  ['invoice ya mwisho ya Kopa Ridge', 'mizigo yao ipo wapi', 'Safari zilizo wazi — Kopa Ridge Mining: '],
  ['Kassim Kessy anaendesha gari gani?', 'na yeye mwenyewe anamiliki zipi', '"Kassim Kessy" ni yupi?'],
  ['T 506 DAK iko wapi', "what's the customer paying for that trip", 'Invoice za safari hii — T 506 DAK: '],
  ['Nani tunamdai', 'hao wote wanadaiwa dola ngapi', 'Invoice hazijalipwa — USD: '],
  ['Tanganyika Lake Traders wanasema hawadaiwi', 'nipe hizo invoice moja moja', 'Invoice hazijalipwa — Tanganyika '],
  ['gharama za T 636 DEX', 'mbona mafuta yametokea mara tatu', 'Kwa nini, rekodi hazisemi. Hizi ndizo zilizoandikwa: '],
  ['naomba pdf ya HC-0375', 'hiyo nimeshaidownload, shukran', 'Sawa. Ukihitaji kingine, sema tu.'],
  ['wateja wanatudai au tunawadai kiasi gani', 'nani anaongoza', 'Invoice hazijalipwa, kubwa zaidi:\n• Kopa Ridge'],
  ['Umoja Relief wana mizigo mingapi njiani', 'yule wa Bujumbura yuko wapi', 'Lori T 952 DZX\n'],
  ['wamiliki tuliwapa ngapi wiki iliyopita', 'hii ya leo je', 'Miamala iliyotoka, ya wamiliki wa lori — leo: '],
  ['namba ya akaunti ya dola ya HARBO', 'na ya QIM ya shilingi', 'Salio la benki — QIM TRANSPORT '],
  ['Invoice HL-0359 ni ya nani', 'imelipwa', 'Invoice HL-0359 · '],
  ['Safari za Karanga Oils', 'wanataka niwatumie kwenye whatsapp, niandalie', '✓ '],
  ['gharama za diesel jana', 'and the day before yesterday?', 'Gharama za Diesel — juzi: '],
  ['Lori za Jengo ziko wapi', 'na za Karanga Oils ziko wapi', 'Safari zilizo wazi — Karanga Oils: '],
  ['invoice za Twiga hazijalipwa', 'nionyeshe zile za TZS peke yake', 'Invoice hazijalipwa — Twiga Tiles · TZS: '],
  ['invoice za Twiga hazijalipwa', 'sitaki za dola, weka za shilingi', 'Invoice hazijalipwa — Twiga Tiles · TZS: '],
  ['invoice za Twiga hazijalipwa', 'only the ones in shillings, please', 'Invoice hazijalipwa — Twiga Tiles · TZS: '],
  ['invoice za Twiga hazijalipwa', 'toa za shilingi, bakisha za dola', 'Invoice hazijalipwa — Twiga Tiles · USD: '],
  [
    'invoice za Twiga hazijalipwa',
    'Lucy needs to add her own notes beside each line, so make an Excel of this list',
    'Exported ',
  ],
  [
    'Gari zenye mzigo wa Baobab ziko wapi',
    'zilizobeba mizigo ya Safina ziko sehemu gani',
    'Safari zilizo wazi — Safina Cold Foods: ',
  ],
  ['gharama za diesel jana', 'kiasi gani bado hatujalipa', 'Gharama za Diesel, ambazo hazijalipwa — jana: '],
  ['wateja gani wanadaiwa kwa dola', 'nipe watatu wanaodaiwa zaidi', 'Invoice hazijalipwa — USD, kubwa zaidi:'],
  ['gharama za diesel jana', 'naomba na ya juzi, tafadhali', 'Gharama za Diesel — juzi: '],
  ['salio la petty cash dar', 'how much is left in the Tunduma one', 'Salio la benki — Petty cash Tunduma: '],
  [
    'excel ya gharama za T 221 DVF mwezi uliopita',
    'kati ya hizo ambazo hazijalipwa ni kiasi gani',
    'Gharama ambazo hazijalipwa — T 221 DVF · mwezi uliopita: ',
  ],
  ['Jumla wateja wote wanatudai au tunawadai kiasi gani?', 'nitumie kwenye excel', '✓ '],
  ['Nitumie invoice za Twiga Tiles pdf', 'umeituma wapi?', 'Faili lilifunguka kwenye dirisha la kushiriki'],
  ['Deni la Twiga Tiles', 'umeituma wapi?', 'Sijatuma wala kutoa faili lolote.'],
  ['Which border agents do we have?', 'how much of our money is with each', 'Salio la suppliers wa mpakani: '],
  ['tuna magari mangapi', 'yaliyosimama je', 'Lori bila safarini: '],
  ['deni la Jengo Cement', 'weka yote kwenye pdf moja', '✓ '],
  ['gharama za diesel jana', 'sisi tulinunua bei gani juzi', 'Gharama za Diesel — juzi: '],
  ['petty cash dar ina ngapi', 'tuliwaongezea lini', 'Miamala iliyoingia — Petty cash Dar es Salaam: '],
  [
    'petty cash dar ina ngapi',
    'iliongezwa lini mara ya mwisho na kutoka wapi',
    'Miamala iliyoingia — Petty cash Dar es ',
  ],
  ['petty cash dar ina ngapi', 'hela humo iliingia lini mara ya mwisho', 'Miamala iliyoingia — Petty cash Dar es '],
  ['petty cash tunduma ina ngapi', 'nani alichukua pesa jana pale', 'Miamala iliyotoka — Petty cash Tunduma · jana: '],
  ['deni la Ziwa Grain', 'hiyo nimeipata tayari, usijali', 'Sawa. Ukihitaji kingine, sema tu.'],
  ['deni la Ziwa Grain', 'asante, imekaa vizuri', 'Sawa. Ukihitaji kingine, sema tu.'],
  ['invoice za Twiga Tiles', 'itume kwa whatsapp kwa 0754 218 330', '✓ '],
  ['petty cash dar ina ngapi', 'nani alichukua hela mara ya mwisho', 'Miamala iliyotoka — Petty cash Dar es Salaam: '],
  ['wateja waliolipa wiki iliyopita ni nani', 'ambao bado ni nani?', 'Invoice hazijalipwa: '],
  ['wateja wanadaiwa ngapi', 'na aliye juu?', 'Invoice hazijalipwa, kubwa zaidi:\n• Kopa Ridge'],
  ['diesel ya T 103 DNG wiki iliyopita', 'mwezi mzima huu', 'Gharama za Diesel — T 103 DNG · mwezi huu: '],
  ['salio letu kwa Nuru Isaka ni ngapi', 'linatosha?', 'Salio lililopo:\n• Nuru Petroleum Isaka: TZS '],
  ['invoice za Kopa', 'iwe excel, bila zilizolipwa', 'Exported '],
  ['collections ya qim ina ngapi', 'ikitoa 30m itabaki ngapi', 'Inatosha: itabaki TZS '],
  ['T 575 DRU ilifungwa tairi lini', 'nyingine zilizofungwa tairi?', 'Gharama za matairi — bila T 575 DRU'],
  [
    'Gharama za safari ya sasa ya T 952 DZX ni zipi?',
    'jumla ya madeni kwenye hizo gharama za safari',
    'Gharama ambazo hazijalipwa, za safari hii — T 952 DZX: ',
  ],
  [
    'Order SO-0118 ni ya supplier gani?',
    'and the remaining balance?',
    'Order — SO-0118: supplier Gurudumu Tyres · bado ',
  ],
  ['SO-0119 ni ya nini?', 'na iliyotangulia hiyo', 'Order — SO-0118: '],
  ['HC-0368 imelipwa?', 'iliyobaki watalipa lini', 'Invoice — HC-0368: bado '],
  // A bare number is another one of its kind.
  ['SO-0119 tumelipa?', '0118', 'Order — SO-0118: '],
  ['Order za Gurudumu hazijalipwa', 'PR-0016 imelipwa?', 'Maombi ya malipo — PR-0016: '],
  // Two or three words turn round, narrow or widen what was asked, and nothing of it is lost.
  ['tulitoa invoice ngapi mwezi uliopita', 'ambazo bado', 'Invoice hazijalipwa — mwezi uliopita: '],
  [
    'tulitoa invoice ngapi mwezi uliopita',
    'zisizolipwa kabisa au nusu ni ngapi',
    'Invoice hazijalipwa — mwezi uliopita: ',
  ],
  [
    'order ya mwisho ya Fundi Truck Spares ni ya shilingi ngapi',
    'zao zote ambazo hazijalipwa',
    'Order hazijalipwa — Fundi Truck Spares: ',
  ],
  // All of theirs are those of any town.
  [
    'invoice ya Pwani Clearing ya Lusaka ambayo haijalipwa',
    'tuma statement yao yote ya madeni kwa pdf',
    'Exported 11 invoice row(s) to PDF (unpaid, Pwani Clearing & Forwarding).',
  ],
  ['which trucks came back this week', 'and which ones are still coming?', 'Safari zilizo wazi, za kurudi: '],
  ['T 575 DRU safari hii imetumia ngapi', 'na safari iliyopita?', 'Gharama za safari iliyopita — T 575 DRU: '],
  ['what came into QIM collections this month', 'out?', 'Miamala iliyotoka — QIM TRANSPORT collections · mwezi huu: '],
  ['trucks with no trip now', 'zenye dereva tu', 'Lori zenye dereva, bila safari: '],
  ['trucks with no trip now', 'ondoa zisizo na dereva', 'Lori bila safari, zenye dereva: '],
  ['wateja 5 wenye madeni makubwa', 'namba ya simu ya huyo wa kwanza', 'Kopa Ridge Mining:\n'],
  ['trip 1108 imetumia ngapi', 'ya kurudi peke yake', 'Gharama — 1108-2: '],
  ['qim colections ina ngapi', 'ya dola', 'Salio la benki — QIM TRANSPORT dollars · USD: '],
  ['madeni bila Kopa Ridge', 'toa na Twiga', 'Invoice hazijalipwa — bila Kopa Ridge Mining · bila Twiga Tiles: '],
  ['invoice za Kopa Ridge', 'toa invoice za Twiga', 'Nita-export invoice list (all, Twiga Tiles) '],
  ['documents za 876 DPT', 'zilizoisha tu', 'Hati zilizoisha — T 876 DPT: 2\n'],
  ['mishahara ya mwezi uliopita', 'mwezi huu tumeshalipa ngapi', 'Mishahara — mwezi huu: '],
  ['brake pads zimebaki?', 'tuliagiza lini mara ya mwisho', 'Order — Brake pads, set: '],
  ['trip 1055 imetumia sh ngapi', 'ililipwa na mteja?', 'Invoice — 1055: bado '],
  ['juma mwinyi mkopo umebaki ngapi', 'wafanyakazi wote jumla', 'Mikopo: '],
  [
    'owner mwenye matumizi binafsi makubwa mwezi huu',
    'alitumia kwa nini',
    'Personal expenses — Agnes Maro · mwezi huu: ',
  ],
  ['order za Oktoba jumla?', 'zilizolipwa ngapi', 'Order zilizolipwa — October 2026: '],
  ['salio la Gurudumu', 'diesel oct', 'Gharama za Diesel — October '],
  ['dola zote bank', 'account no ya ile ya qim', 'Salio la benki — QIM TRANSPORT '],
  ['Diesel mwezi huu', 'kwa gari T 810 DVD peke yake', 'Gharama za Diesel — T 810 DVD · mwezi huu: '],
  ['gari za Mariam Shayo ni ngapi', 'ziko wapi', 'Lori — Mariam Shayo: '],
  ['gari za Mariam Shayo ni ngapi', 'zipi haziko safarini', 'Lori bila safari — Mariam Shayo: '],
  ['tumeuza kiasi gani mwezi huu', 'linganisha na mwezi uliopita', 'Invoice:\n• mwezi uliopita: '],
  ['je tuna wateja wangapi', 'na suppliers', 'Suppliers: '],
  ['salio la Nuru Tunduma', 'wote wa mafuta kwa pamoja', 'Salio la suppliers wa mafuta: '],
  ['kuna gari karibu na Chalinze', 'na Morogoro', 'Safari zilizo wazi — Morogoro: '],
  ['T 876 iko wapi', 'DGX', 'Lori T 876 DGX\n'],
  ['T 876 iko wapi', 'ya pili', 'Lori T 876 DPT\n'],
  ['T 876 iko wapi', 'the first one', 'Lori T 876 DGX\n'],
  ['T 876 iko wapi', 'ile ya Karanga', 'Lori T 876 DPT\n'],
  ['T 676 DLG ina dereva?', 'nyingine zisizo na dereva ni zipi', 'Lori bila dereva — bila T 676 DLG: 3\n'],
  ['T 619 DKW iko wapi', 'sasa nani wengine wako tunduma', 'Safari zilizo wazi — Tunduma: '],
  ['Neema Mushi yuko likizo?', 'amebakiza siku ngapi', 'HR haina idadi ya siku za likizo zilizobaki.'],
  [
    'Tanganyika Lake wanadaiwa dola ngapi',
    'umeipataje hiyo, wao wanasema ni 20,000 tu',
    'Kwa rekodi ni hivi:\n\nInvoice ',
  ],
  ['Salio letu Mkuki Chalinze', 'haya nimeshaandika asante', 'Sawa. Ukihitaji kingine, sema tu.'],
  ['magari ya Jengo yamefika wapi', 'gharama zao zote jumla?', 'Gharama — 1'],
  ['gharama za diesel', 'ongeza na tairi', 'Gharama za Diesel, za matairi'],
  ['invoice za Kopa Ridge za tarehe 1 Januari 2020', 'nipe list ya zote', 'Invoice — Kopa Ridge Mining: '],
  [
    'nitumie invoice za Kopa kwa email',
    'hapana za Novemba',
    'Nitatumia barua pepe invoice list:\nFilter: all, Kopa Ridge Mining, November ',
  ],
  ['salio la Petty cash Dar', 'last top up ngapi, lini', 'Miamala iliyoingia — Petty cash Dar es Salaam: '],
  ['nioneshe invoice HL-0912', 'ooh ni HL-0312', 'Sijapata invoice HL-0312 kwenye mfumo. Iliyopo ni HC-0312 · '],
  [
    'nitumie madeni ya Nyota',
    'hapana samahani nilimaanisha Ngano, yaani Ziwa Grain',
    'Nitatumia barua pepe invoice list:\nFilter: unpaid, Ziwa Grain Millers',
  ],
  [
    'linganisha mapato ya T 793 DJN na T 790 DAW',
    'ongeza na T 281 DWZ',
    'Invoice — T 793 DJN · T 790 DAW · T 281 DWZ: ',
  ],
  ['bima zinazoisha mwezi ujao', 'na zilizoisha tayari', 'Hati za bima, zilizoisha: '],
  [
    'deni la Karanga Oils',
    'una uhakika? wao wanasema ni 100 tu',
    'Kwa rekodi ni hivi:\n\nInvoice hazijalipwa — Karanga Oils: ',
  ],
  ['magari yaliyopo Kasumulu', 'yaliingia lini hapo', 'Safari zilizo wazi — Kasumulu: '],
  // "Tu" narrows what was told.
  ['gharama za Rusumo Border mwezi huu', 'za gari 221 tu', 'Gharama — Rusumo Border Services · T 221 DVF · '],
  ['hati za COMESA zinazoisha mwezi ujao', 'za QIM tu', 'Hati za COMESA — QIM TRANSPORT · '],
  ['trip 1066 ni ya mteja gani', 'invoice yake je', 'Invoice — 1066: 1 '],
  ['gari gani ziko free', 'za HARBO tu', 'Lori bila safari — HARBO LOGISTICS · HARBO CARRIERS: '],
  ['T 919 DBP bado ipo Kasumulu?', 'tangu lini', 'Safari zilizo wazi — T 919 DBP: '],
  // That nothing has run out doesn't say how much is left.
  ['nini kimeisha stoo', 'kimebaki kingapi', 'Sijapata jibu la swali hilo'],
  // What the rows on screen hold, or another list tells of them.
  ['invoice ya mwisho tuliyotoa ni namba ngapi', 'kwa nani', 'Invoice: mteja '],
  ['HL-0359 imebaki ngapi', 'na walilipa lini nusu ya kwanza?', 'HL-0359 ililipwa:'],
  [
    'deni la Nyota na Ziwa Grain',
    'nani kati yao kalipa chochote mwezi uliopita',
    'Malipo yaliyopokelewa — Nyota Fertilisers · Ziwa Grain Millers · mwezi uliopita: ',
  ],
  ['T 928 DVC imeingiza ngapi mwezi uliopita', 'toa gharama', 'Faida — T 928 DVC · mwezi uliopita: '],
  ['who owes us most in dollars?', 'same but in shillings', 'Invoice hazijalipwa — TZS'],
  ['safari za Lubumbashi mwezi uliopita', 'kwenda tu, kurudi usihesabu', 'Safari bila za kurudi — Lubumbashi'],
  [
    'madereva walioomba mafuta ya ziada',
    'Stella anataka lita ngapi na kwa nini',
    'Maombi ya diesel — Stella Mwakalinga: Q',
  ],
  ['salio la benki', 'jumla kwa shilingi', 'Salio la benki: TZS 661,803,500 + USD 129,373 (sawa na TZS 998,173,300, '],
  ['gari zilizopo Kasumbalesa', 'za nani', 'Safari zilizo wazi — Kasumbalesa: '],
  [
    'Traffic wamesimamisha gari letu Mikumi, wanasema bima imeisha. T 619 DKW. angalia haraka',
    'nani wengine bima ya gari imeisha kabisa',
    'Hati za bima, zilizoisha — bila T 619 DKW: ',
  ],
  ['COMESA ya T 476 DMU', 'bima yake iko poa?', 'Hati za bima — T 476 DMU: '],
  ['gharama za mpakani za T 810 DVD', 'is it home yet', 'Lori T 810 DVD\n'],
  ['nani yupo Rusumo', 'anaenda wapi huyo', 'Safari zilizo wazi — Rusumo: dereva Ibrahim Pallangyo · kwenda Kigali'],
  ['Invoice za Twiga Tiles', 'haya asante sana, tutaongea kesho', 'Sawa. '],
  ['Invoice za Twiga Tiles', 'ok asante. ngoja niwapigie', 'Sawa. '],
  ['order zipi tumelipa nusu tu', 'hizo za Kibaha zinabaki kiasi gani', 'Order zilizolipwa sehemu — Kibaha Tyre'],
  [
    'salio la petty cash zote',
    'ya Dar ilitumika kwenye nini mwezi huu',
    'Miamala iliyotoka — Petty cash Dar es Salaam',
  ],
  [
    'breakdowns ngapi ziko open',
    'nani amepewa kuishughulikia?',
    'Ubovu ulioripotiwa ambao haujamalizika: anayeshughulikia bado hakuna',
  ],
  // Remarks ask nothing, whatever words they are made of.
  ['LATRA ya T 355 DNJ inaisha lini', 'akikamatwa ni shida hiyo', 'Sawa. Ukihitaji'],
  ['salio la petty cash Tunduma', 'Hawa nao wanatubana', 'Sawa. Ukihitaji'],
  ['T 103 DNG iko wapi', 'Haya namwambia sasa hivi', 'Sawa. Ukihitaji'],
  [
    'madeni ya wateja yapo vipi',
    'hizo za Twiga nitumie kwenye excel basi',
    '✓ Nafanya sasa.\n\nExported 7 invoice row(s) to Excel (unpaid, Twiga T',
  ],
  ['Twiga Tiles wana deni?', 'na wapo active?', 'Wateja — Twiga Tiles: active'],
  ['petty cash ya tunduma mwezi huu imetoka ngapi', 'ilienda kwenye nini', 'Miamala iliyotoka — Petty cash Tunduma '],
  ['mafundi magari wangapi', 'and tyre men', 'Wafanyakazi — Tyre man: '],
  // Those to whom the answer came down.
  ['mteja yupi ana deni kubwa kuliko wote', 'namba yake?', 'Kopa Ridge Mining:\n'],
  ['HL-0362 imelipwa?', 'ni ya mteja gani', 'Invoice HL-0362 · Baobab Timber'],
  // What every road has is asked of the one that was spoken of, whoever could tell anything of it.
  [
    'washindani wetu wanatoza bei gani mzigo wa Dar kwenda Lubumbashi',
    'sisi tunatoza ngapi',
    'Invoice — Dar es Salaam · Lubumbashi, wastani: ',
  ],
  [
    'how far is it from Dar to Lubumbashi by road?',
    'how many litres do we normally give for it',
    'Gharama za Diesel — ',
  ],
  ['gari gani limetuingizia faida kubwa mwezi huu', 'na la mwisho kabisa?', 'Faida — mwezi huu, ndogo zaidi:'],
  ['Which route do we run the most?', 'and which one brings in the most money?', 'Invoice, kubwa zaidi:\n• Dar es '],
  ['Who owes us the most?', 'how old is their oldest unpaid invoice', 'Invoice hazijalipwa — Kopa Ridge Mining, ya '],
  ['trip 1134 kwenda na kurudi imetumia ngapi', 'tumeingiza ngapi', 'Invoice — 1134: 2 '],
  [
    'gari zipi zinaingia Dar kesho',
    'za Morogoro zimebeba mizigo ya nani',
    'Safari zilizo wazi, zilizoanza — Dar es Salaam · Morogoro: ',
  ],
  // With the same rows once more, that isn't answered.
  ['drivers with an expired driving licence', 'any of them on a truck right now', 'Sijapata jibu la swali hilo'],
  ['invoice za HARBO LOGISTICS ambazo hazijalipwa', 'na QIM?', 'Invoice hazijalipwa — QIM TRANSPORT: '],
  // Another rank, and another part of what was told, or of whoever was named
  ['which driver did the most trips last month?', 'and the least?', 'Safari — mwezi uliopita, ndogo zaidi:\n'],
  [
    'breakdown zipi bado ziko open',
    'ya engine ni gari ipi',
    'Ubovu ulioripotiwa ambao haujamalizika — "engine": lori T 221 DVF',
  ],
  // A word that stands in some of the rows chooses these; a question of its own doesn't.
  ['breakdowns open', 'ipi ya brake', 'Ubovu ulioripotiwa ambao haujamalizika — "brake": 1'],
  ['breakdowns open', 'engine oil ipo', 'Stock — Engine oil'],
  ['breakdowns open', 'namba za madereva hao', 'Lori — T 355 DNJ · T 221 DVF · T 379 DMG: 3 '],
  ['namba ya agnes bakari', 'yule turn boy', 'Wafanyakazi — Turn boy · Agnes Bakari: simu '],
  ['bima salama wanatudai', 'magari gani', 'Monthly expenses ambazo hazijalipwa — Bima Salama Insurance: '],
  ['gari zilizoko kabanga', 'zingine ziko wapi', 'Safari zilizo wazi — bila Kabanga: '],
  ['T 221 DVF gharama sept', 'august nichanganulie', 'Gharama — T 221 DVF · August '],
  ['Gari za QIM zilizoko safarini', 'zipi ziko border', 'Safari zilizo wazi, mpakani — QIM TRANSPORT: 2 '],
  ['oil ya engine imebaki ngapi stoo', 'tairi je', 'Stock ya matairi: 38 '],
  // What somebody did or will do, and how he likes it, asks nothing.
  ['Salio letu Gurudumu', 'ok nimemjibu, ametulia', 'Sawa. '],
  ['Salio letu Gurudumu', 'haya vizuri, nusu nyingine nitamkumbusha mimi', 'Sawa. '],
  ['Salio letu Gurudumu', 'so we paid less than half. fine', 'Sawa. '],
  ['Deni la Twiga Tiles', 'safi, na Ziwa Grain', 'Invoice hazijalipwa — Ziwa Grain Millers: '],
  // What is asked of each, or of as many as were named, is asked of these.
  [
    'Rusumo, Kasumbalesa na Mpaka tunawalipa nani zaidi?',
    'tunadaiwa ngapi na kila mmoja',
    'Tunadaiwa na Rusumo Border Services:',
  ],
  [
    'Twiga Tiles na Safina nani anadaiwa zaidi',
    'how much has each paid this month',
    'Malipo yaliyopokelewa — Twiga Tiles · Safina Cold Foods · mwezi huu',
  ],
  [
    'Twiga, Safina na Nyota wanadaiwa kiasi gani',
    'all three together?',
    'Invoice hazijalipwa — Twiga Tiles · Safina Cold Foods · Nyota Fertilisers: ',
  ],
  [
    'Twiga Tiles na Safina nani anadaiwa zaidi',
    'which of the two has more trucks with us right now',
    'Safari zilizo wazi — Twiga Tiles · Safina Cold Foods, kubwa zaidi:\n• Twiga Tiles: 3',
  ],
  // Who was named to the company's server is still spoken of.
  ['Boss wa Ziwa Grain amenipigia analalamika', 'anadaiwa bei gani', 'Invoice hazijalipwa — Ziwa Grain Millers: '],
  // One's figures are never those of everybody.
  ['owner wa T 945 DUC', 'ana gari ngapi', 'Lori — Kassim Kessy: '],
  ['safari zilizo wazi za Kigali', 'driver?', 'Safari zilizo wazi — Kigali: madereva 3'],
  ['T 103 DQC iko wapi', 'mteja?', 'Safari zilizo wazi — T 103 DQC: '],
  ['safari zilizo wazi', 'dereva wake namba', 'Sijapata jibu la swali hilo'],
  ['toa 2000000 fuel float', 'sio kutoa, ni topup mkuki makambako', 'Umesema "sio kutoa'],
  ['border clearance mwezi huu jumla ngapi', 'nipe mchanganuo kwa gari kwenye excel', '✓ Nafanya sasa.\n\n✓ '],
  ['Wateja wametulipa ngapi mwezi huu', 'orodha ya malipo hayo, excel', '✓ '],
  [
    'Which trucks are in Ndola?',
    "Who's driving the one carrying for Twiga?",
    'Safari zilizo wazi — Ndola · Twiga Tiles: ',
  ],
  ['nani ameomba advance', 'ya Halima ni ya nini', 'Maombi ya malipo ya advance — Halima Omari: School fees\n'],
  ['tairi zipo ngapi stoo', 'bei ya 315?', 'Stock ya matairi — "315": zimebaki 5 · bei TZS 720,000\n'],
  // It replaces or adds one part of the request before it, and what told one record apart stays with that one.
  [
    'malipo ya Mto Copper mwezi huu',
    'yameingia account gani',
    'Malipo yaliyopokelewa — Mto Copper Traders · mwezi huu: ',
  ],
  [
    'tumelipa road toll kiasi gani mwezi uliopita',
    'gari gani imelipa zaidi',
    'Gharama za toll — mwezi uliopita, kubwa',
  ],
  ['order ya tairi 315 ni bei gani', 'na oil filter', 'Order — Oil filter: '],
  ['madeni ya zaidi ya siku 30', 'invoice ngapi', 'Invoice hazijalipwa — zaidi ya siku 30: '],
  // Nobody here knows that, but it was about diesel.
  ['Bei ya dizeli EWURA mwezi ujao itapanda?', 'sisi tumenunua bei gani juzi', 'Gharama za Diesel — juzi: '],
  ['which trucks are at the border', 'which one left Dar first', 'Safari zilizo wazi, mpakani — Dar es Salaam, ya '],
  ['invoice ya mwisho ya Safina ni namba ngapi', 'imelipwa?', 'Invoice HC-0364 · Safina Cold Foods'],
  ['faida ya T 229 DFC mwezi uliopita', 'gharama zake zilikuwa nini', 'Gharama — T 229 DFC · mwezi uliopita: '],
  // It keeps the direction, the month and the kind of what it goes on with.
  ['safari za kwenda Lubumbashi', 'Lilongwe', 'Safari zilizo wazi — Lilongwe: 2 '],
  ['invoice za Jengo mwezi huu', 'wamelipa ngapi', 'Malipo yaliyopokelewa — Jengo Cement Works · mwezi huu: '],
  ['mdhamini wa Juma Mwinyi ni nani', 'namba yake', 'Wadhamini — Juma Mwinyi: 1\n'],
  [
    'Nionyeshe invoice ambazo Nyota Fertilisers hawajalipa',
    'invoice kongwe kuliko zote hapo ni namba gani',
    'Invoice hazijalipwa — Nyota Fertilisers, ya zamani zaidi:',
  ],
  ['magari yaliyopo Chalinze', 'ngapi zinaenda Mwanza kati ya hizo', 'Safari zilizo wazi — Chalinze · Mwanza: 2 '],
  [
    'documents za T 504 DWS ziko sawa?',
    'leseni ya dereva wake inaisha lini',
    'Hati za wafanyakazi ya madereva, za leseni — T 504',
  ],
  ['madereva ambao leseni zimekwisha', `na za mwezi wa ${NEXT_MONTH}`, 'Hati za wafanyakazi ya madereva, za leseni — '],
  ['faida ya Esther Swai', 'gari ipi imefanya vizuri zaidi', 'Faida — Esther Swai, kubwa zaidi:\n• T '],
  [
    'toa excel ya invoice za Kopa Ridge hazijalipwa',
    'ongeza na za Twiga Tiles humo',
    'Nita-export Invoice hazijalipwa — Kopa Ridge Mining · Twiga Tiles — ',
  ],
  ['deni la Twiga', 'sio la Twiga, la Mlima', 'Invoice hazijalipwa — Mlima Steel & Pipes: '],
  ['salio la Rusumo Border kwa dola', 'na shilingi', 'Salio la Rusumo Border Services · TZS: '],
  // What only chooses among the rows that were told asks nothing else.
  ['bima ya T 575 DRU inaisha lini', 'trela yake?', 'Hati za bima, za trailer — T 575 DRU: '],
  ['insurance zilizoexpire', 'za truck tu bila trela', 'Hati za bima, zilizoisha, za vichwa: '],
  ['jumla ya invoice za mwezi uliopita', 'ngapi kati yake zimelipwa zote', 'Invoice zilizolipwa — mwezi uliopita: '],
  ['jumla ya invoice za mwezi uliopita', 'na huu mwezi', 'Invoice — mwezi huu: '],
  ['acc no ya QIM collections', 'ya dola je', 'Salio la benki — QIM TRANSPORT dollars · USD: akaunti 1\n'],
  ['idle trucks', 'active tu', 'Lori bila safari, yanayotumika: '],
  ['deni la Umoja Relief', 'gari zenye mizigo yao ziko wapi', 'Safari zilizo wazi — Umoja Relief Logistics: '],
  ['deni la Umoja Relief', 'tuna magari yao mangapi barabarani sasa', 'Safari zilizo wazi — Umoja Relief Logistics: '],
  // A word keeps the sense that it has in the talk.
  ['gharama za mwezi huu kwa aina', 'border mwezi uliopita ilikuwa ngapi', 'Gharama za mpakani — mwezi uliopita: '],
  [
    'Safari za Bujumbura desemba zilikuwa ngapi',
    'kwa safari moja tunawatoza kiasi gani kila sehemu',
    'Invoice — Bujumbura · December 2026, wastani: ',
  ],
  ['bima ya T 575 DRU inaisha lini', 'na gari liko wapi sasa', 'Lori T 575 DRU\n'],
  ['T 202 DMW iko wapi', 'update ya mwisho lini', 'Safari zilizo wazi — T 202 DMW: Kasumbalesa 2026-12-'],
  ['Mishahara ya Desemba jumla', 'ya januari imeshapitishwa?', 'Mishahara — January 2027: haijaidhinishwa'],
  ['T 381 DZB iko wapi', 'jackson ameanza kushusha mzigo sasa hivi', 'Sijaweka position bado.'],
  // What is left alone is another truck, and not the one that waits
  [
    'T 726 DLK imevuka Makambako, sasa hivi ipo Mbeya mjini',
    'T 491 DFG nayo ipo Tunduma? hapana samahani, hiyo bado Mbeya, iache',
    'Nitaweka position ya lori T 726 DLK: Mbeya',
  ],
  ['nani anatudai zaidi kwa mafuta?', 'salio letu kwake', 'Salio la Nuru Petroleum Isaka: '],
  ['magari ya Mariam Shayo', 'poa hiyo inatosha', 'Sawa. Ukihitaji kingine, sema tu.'],
  ['magari ya Mariam Shayo', 'Haya naondoka, tutaonana kesho. Heri ya mwaka mpya in advance', 'Asante, na kwako pia.'],
  ['magari ya Mariam Shayo', 'Sawa. Safari njema kwangu basi 😄', 'Asante, na kwako pia.'],
  ['t316 dxs iko wapi jmn', 'ooh 315 sorry', 'Lori T 315 DXS\n'],
  ['T 726 DLK iko wapi na mwenye mzigo anadaiwa ngapi?', 'karatasi za hiyo gari ziko sawa?', 'Hati — T 726 DLK: '],
  ['T 790 DAW iko wapi', 'DWS inaendeshwa na nani', 'Lori — T 504 DWS · T 728 DWS: '],
  ['Umoja Relief mwezi huu wametupa biashara ya kiasi gani', 'Wanalipa vizuri? wamebakiza ngapi', 'Hulipa baada ya '],
  ['T 315 DXS iko wapi', 'wanasema rusumo hawaipitishi, karatasi zake ziko sawa kweli?', 'Hati — T 315 DXS: '],
  ['T 315 DXS iko wapi', 'waliobaki chalinze ni nani', 'Safari zilizo wazi — Chalinze: '],
  ['magari yapo barabarani mangapi', 'yaliyokaa yasiyo na dereva ni yapi', 'Lori bila dereva, bila safari: '],
  ['magari ya Mariam Shayo', 'yapi yamekaa tu', 'Lori bila safari — Mariam Shayo: '],
  ['deni la Twiga', 'sawa boss', 'Sawa. '],
  ['Gurudumu wanatudai kiasi gani', 'za october tu', 'Tunadaiwa na Gurudumu Tyres · October '],
  ['gharama za jana', 'diesel peke yake', 'Gharama za Diesel — jana: '],
  ['personal expenses za owners october', 'ada za shule peke yake', 'Personal expenses — "shule" · October 2026: '],
  ['invoice ya zamani zaidi ambayo haijalipwa', 'wamelipa lini', 'Malipo yaliyopokelewa — Mlima Steel & Pipes: '],
  ['invoice ya mwisho ya Twiga', 'tunawadai ngapi', 'Invoice hazijalipwa — Twiga Tiles: 7 '],
  ['order ya mwisho ya Gurudumu', 'tunadaiwa nao ngapi', 'Tunadaiwa na Gurudumu Tyres:'],
  ['safari ya mwisho ya Karanga Oils', 'wanadaiwa?', 'Invoice hazijalipwa — Karanga Oils: '],
  ['trip gani ina hasara kubwa', 'mteja wake ni nani', 'Safari — 1085: mteja Pwani Clearing & Forwarding'],
  ['nani kalipa leo', 'baobab walilipa invoice zipi', 'Malipo yaliyopokelewa — Baobab Timber · leo: '],
  [
    'petty cash tunduma ina ngapi',
    'jana zilitoka kiasi gani na kwa nini',
    'Miamala iliyotoka — Petty cash Tunduma · jana: ',
  ],
  ['safari namba 1217', 'dereva anaitwa nani na namba ya gari', 'Safari — 1217: dereva Amani Kessy · lori T 952 DZX\n'],
  ['invoice HC-0333', 'mteja ni nani na namba yake ya simu', 'Invoice HC-0333 · Ziwa Grain Millers'],
  // It leaves some out, holds the last two times against each other, or asks for those that weren't chosen.
  ['gharama za mwezi uliopita', 'ukitoa diesel', 'Gharama bila za Diesel — mwezi uliopita: '],
  ['mishahara ya mwezi uliopita', 'bado ngapi', 'Mishahara ambayo haijalipwa — mwezi uliopita: '],
  ['Gari T 457 DRK lina safari sasa?', 'safari yake ya mwisho ilikwenda wapi', 'Safari — T 457 DRK: '],
  ['who owes us the most', 'and who comes second?', 'Invoice hazijalipwa, kubwa zaidi (ya 2):\n• Mlima Steel'],
  ['pesa iliyotoka qim collections', 'na ile ya dola?', 'Miamala iliyotoka — QIM TRANSPORT dollars · USD'],
  ['safari 1066 ipo hatua gani', 'mteja', 'Safari — 1066: mteja Jengo Cement Works'],
  ['Twiga Tiles', 'wanadaiwa nini', 'Invoice hazijalipwa — Twiga Tiles: '],
  // One of those that were listed, or those that go there; the other half was to be left out.
  [
    'diesel requests zinazosubiri',
    'ile ya Thomas Kapinga ni lita ngapi',
    'Maombi ya diesel ambayo hayajaidhinishwa — Thomas',
  ],
  ['gari za Lubumbashi', 'toa zinazorudi, nataka zinazoenda tu', 'Safari zilizo wazi, bila za kurudi — Lubumbashi: 8 '],
  ['gharama za T 636 DEX mwezi huu', 'linganisha na T 504 DWS', 'Gharama — T 636 DEX · T 504 DWS · mwezi huu: '],
  // Two times are still held against each other, and where a truck was chooses nothing of what its customer owes.
  ['diesel mwezi huu ukilinganisha na mwezi uliopita', 'spare parts je', 'Gharama za spare parts:\n• mwezi uliopita: '],
  ['gari za Safina Cold Foods zilizoko Mbeya', 'na madeni yao?', 'Invoice hazijalipwa — Safina Cold Foods: '],
  ['T 105 DYL iko wapi', 'Arusha kupitia Iringa? haya. nani dereva', 'Lori — T 105 DYL: '],
  // What it is about was in a list, or is known to the company's server alone.
  ['gari ngapi zipo safarini', 'zina trela?', 'Lori zenye trailer, safarini: '],
  ['diesel ya october', 'na gharama nyingine?', 'Gharama bila za Diesel — October '],
  ['bei ya diesel', 'na Lubumbashi?', 'Sijapata jibu la swali hilo'],
  ['rais wa Kenya ni nani', 'na Uganda?', 'Sijapata jibu la swali hilo'],
  ['rais wa Kenya ni nani', 'since when', 'Sijapata jibu la swali hilo'],
  ['rais wa Kenya ni nani', 'and total outstanding for everybody?', 'Invoice hazijalipwa: '],
  ['gharama ambazo hazijalipwa', 'border agents only', 'Gharama za mpakani, ambazo hazijalipwa: '],
  ['tunadaiwa ngapi na Kibaha Tyre Centre', 'ipi ya zamani zaidi', 'Deni la zamani zaidi — Kibaha Tyre Centre: '],
  ['gharama za matengenezo mwezi huu', 'garage ya morogoro tu', 'Gharama za matengenezo — Morogoro Diesel Clinic · '],
  ['gharama za mwezi huu', 'why is the diesel so high', 'Gharama za Diesel — mwezi huu: '],
  ['gharama za diesel leo', 'i meant since monday last week', 'Gharama za Diesel — tangu '],
  [
    'wamiliki gani wa magari wameomba hela',
    'ya Abdallah Athumani ni ya nini',
    'Maombi ya malipo ya wamiliki — Abdallah Athumani: ',
  ],
  ['Baobab wanadaiwa ngapi', 'nani mwingine kalipa mwezi huu', 'Malipo yaliyopokelewa — bila Baobab Timber · '],
  ['mishahara ya mwezi huu', 'bado sh ngapi za kulipa', 'Mishahara ambayo haijalipwa — '],
  ['foleni ya Kasumbalesa ikoje', 'gari zetu zilizopo hapo ni zipi', 'Safari zilizo wazi, mpakani — Kasumbalesa: '],
  ['mteja yupi ni mkorofi zaidi', 'ni invoice zipi na kiasi gani', 'Sijapata jibu la swali hilo'],
  ['mteja yupi ni mkorofi zaidi', 'per trip I mean, not total', 'Sijapata jibu la swali hilo'],
  ['mteja yupi ni mkorofi zaidi', 'wanadaiwa ngapi kila mmoja', 'Sijapata jibu la swali hilo'],
  ['Ndola route vs Lusaka route, which one did more trips?', 'going only', 'Sijapata jibu la swali hilo'],
  ['magari yanayopakia', 'yaliyoshusha na ya kurudi', 'Sijapata jibu la swali hilo'],
  ['HL-0347 ni ya nani', 'wana nyingine kama hiyo ya mwezi wa 11?', 'Sijapata jibu la swali hilo'],
  ['T 125 DEF iko wapi', 'hao wawili wanaenda wapi', 'Sijapata jibu la swali hilo'],
  ['mbona Chakula Bora wananung’unika?', 'tuliwapa ngapi', 'Miamala iliyotoka — Chakula Bora Drivers Canteen · '],
  ['lipa SO-0119 kwa petty cash', 'ni kiasi gani', 'Order — SO-0119: '],
  ['nieleze tofauti ya CIF na FOB', 'ipi nzuri kwa mnunuzi mdogo', 'Sijapata jibu la swali hilo'],
  ['kodi ya yard ya mwezi huu imelipwa?', 'ya ofisi?', 'Gharama za ofisi na yard za kodi — mwezi huu: 1 · TZS 1,800'],
  // A remark is no order, and what was only meant is shown before it leaves.
  ['magari yaliyopo Tunduma', 'ya wateja gani', 'Safari zilizo wazi — Tunduma: mteja '],
  ['Nitumie invoice za Twiga Tiles', 'hiyo nimeipata', 'Sawa. '],
  [
    'Nitumie invoice za Twiga Tiles',
    'na za Baobab',
    'Nitatumia barua pepe invoice list:\nFilter: all, Baobab Timber\n',
  ],
  // A file has the rows that were listed; of a ranking, the first is meant; a count is taken among those counted.
  ['tanganyika lake wanadaiwa ngapi', 'nipe pdf ya hizo ankara', '✓ 14 mstari '],
  ['who owes us the most', 'how old is their oldest invoice?', 'Invoice hazijalipwa — Kopa Ridge Mining, ya zamani'],
  ['deni la Nyota Fertilisers', 'gari zetu ngapi zinawabebea mzigo sasa', 'Safari zilizo wazi — Nyota Fertilisers: '],
  ['Mshumaa wanadaiwa?', 'wapo mji gani hawa', 'Mshumaa Household Goods:\n• Simu: '],
  [
    'madeni yote',
    'kwa shilingi tu nani anaongoza',
    'Invoice hazijalipwa — TZS, kubwa zaidi:\n• Kopa Ridge Mining: TZS ',
  ],
  ['how many customers do we have', 'how many of them owe us', 'Invoice hazijalipwa: wateja '],
  ['Nani anadaiwa hela nyingi kuliko wateja wote?', 'na anayemfuata?', 'Invoice hazijalipwa, kubwa zaidi (ya 2):'],
  // Another of its kind is asked of the same days; "who" is anybody, and "yake" whoever was asked for.
  ['border clearance in October', 'parking?', 'Gharama za parking — October 2026'],
  ['invoice za Kopa Ridge mwezi wa nane', 'wa tisa', 'Invoice — Kopa Ridge Mining · September 2026: '],
  ['what did Twiga pay us this month?', 'who paid most', 'Malipo yaliyopokelewa — mwezi huu, kubwa zaidi:'],
  ['mwenye T 617 DAR nani', 'no yake', 'Kassim Mfinanga:\n• Simu: 0700216737'],
  ['gari za QIM zilizo njiani', 'madereva wao', 'Lori safarini — QIM TRANSPORT: '],
  ['trip 1134 imekula ngapi', 'invoice zake', 'Invoice — 1134: 2 '],
  ['QT 381', 'dereva', 'Invoice — QT-0381: dereva '],
  ['karanga oils trip ya mwisho ilienda wapi', 'invoice yake', 'Invoice — Karanga Oils · '],
  ['QT-0336 ni ya gari gani', 'route', 'Invoice — QT-0336: safari 1139-2 · Lubumbashi → Dar es Salaam\n'],
  ['invoice za Tanganyika Lake', 'zilizobaki tu', 'Invoice hazijalipwa — Tanganyika Lake Traders: '],
  // What happened is asked of the days that were spoken of, and how things stand of today.
  ['mteja bora wa mwezi uliopita', 'wametupa safari ngapi', 'Safari — Kopa Ridge Mining · mwezi uliopita: '],
  ['mteja bora wa mwezi uliopita', 'anadaiwa ngapi', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ['977 DCF makaratasi gani yameisha', 'yanayofuata kuisha', 'Hati zinazoisha karibuni — T 977 DCF: '],
  ['magari ya mariam shayo', 'yapi yako safari sasa hivi', 'Lori safarini — Mariam Shayo: '],
  // It narrows what was told, and is in the same money.
  ['safari zilizo wazi za Mto Copper', 'zinazokwenda Kigali', 'Safari zilizo wazi — Mto Copper Traders · Kigali: '],
  ['wateja wanaodaiwa dola tu', 'zaidi ya 30000', 'Invoice hazijalipwa — kila mteja zaidi ya USD 30,000: '],
  // Who holds the most is asked of everybody, and "nani kati yao" of those that were told.
  ['suppliers wenye pesa yetu chini ya milioni 5', 'na nani ana nyingi zaidi?', 'Salio la suppliers, kubwa zaidi:'],
  [
    'suppliers wenye pesa yetu chini ya milioni 5',
    'nani kati yao ndio ana nyingi zaidi?',
    'Salio la suppliers — chini ya TZS 5,000,000, kubwa zaidi:',
  ],
  ['Who owes us the most in shillings?', 'and the next two?', 'Invoice hazijalipwa — TZS, kubwa zaidi:'],
  ['wateja 5 wenye deni kubwa', 'mtumie grace lyimo whatsapp', '✓ 5 mstari'],
  // A line of the list on screen, or some of its rows, and never others
  [
    'wateja 5 wenye madeni makubwa',
    'wa mwisho kwenye hiyo list alilipa lini',
    'Malipo yaliyopokelewa — Karanga Oils: ',
  ],
  [
    'wateja 5 wenye madeni makubwa',
    'wa pili na wa tatu jumla',
    'Invoice hazijalipwa — Mlima Steel & Pipes · Jengo Cement Works',
  ],
  // What a ranking has picked holds only for what points at it.
  ['nani katulipa zaidi wiki hii', 'na wiki iliyopita ziliingia ngapi', 'Malipo yaliyopokelewa — wiki iliyopita: '],
  ['garage gani imetengeneza zaidi mwezi huu', 'tairi zimetugharimu ngapi', 'Gharama za matairi — mwezi huu: '],
  ['magari 3 yaliyoingiza zaidi mwezi huu', 'oktoba ilikuwa ngapi', 'Invoice — October 2026: '],
  ['gari gani limetumia diesel nyingi mwezi huu', 'limetumia ngapi kwenye matairi', 'Gharama za matairi — T '],
  [
    'driver gani kapewa posho nyingi mwezi huu',
    'alipewa ngapi novemba',
    'Gharama za posho — Esther Sabuni · November ',
  ],
  ['top 3 trucks by income this month', 'their costs?', 'Gharama — T 355 DNJ · T 491 DFG · T 229 DFC · mwezi huu: '],
  ['total ya dola benki', 'how much is that in tsh', 'Salio la benki — USD: USD 129,373 (sawa na TZS 336,369,800'],
  [
    '619 dkw ilijazwa diesel lita ngapi safari hii na kituo gani',
    'safari iliyopita ilitumia ngapi',
    'Gharama za safari iliyopita — T 619 DKW: ',
  ],
  // Whoever asks which others, or which ones, means none that was told.
  [
    'T 816 DQV documents zake zote zipo sawa',
    'gari zipi nyingine latra zimeisha',
    'Hati za LATRA, zilizoisha — bila T 816 DQV: ',
  ],
  ['profit of T 229 DFC this month', 'which ones made a loss', 'Faida — kila lori zenye hasara · mwezi huu: '],
  // What comes first is sought among what the firm above has.
  [
    'Gurudumu Tyres wanatudai kiasi gani',
    'oda ya zamani kabisa ni ipi',
    'Order hazijalipwa — Gurudumu Tyres, ya zamani zaidi:',
  ],
  // Days stay below months that were compared, and none of them says when trucks have arrived.
  ['compare november and december invoices', 'and payments received?', 'Malipo yaliyopokelewa:\n• November 2026: '],
  ['gari zilizopo border leo', 'za kasumbalesa zilifika lini pale', 'Safari zilizo wazi — Kasumbalesa: '],
  // What still does something owes nothing, and what isn't paid yet is what was told.
  [
    'trips za kwenda lubumbashi mwezi huu ni ngapi',
    'ngapi bado zipo njiani',
    'Safari zilizo wazi — Lubumbashi · mwezi huu: ',
  ],
  ['mishahara ya mwezi huu', 'bado hatujalipa ngapi', 'Mishahara ambayo haijalipwa — mwezi huu: '],
  // An account pays others, Selcom too, and another day has another amount.
  ['selcom kuna sh ngapi', 'leo tumelipa akina nani kupitia hapo', 'Miamala iliyotoka, ya Selcom — leo: '],
  [
    'ile 18m ya truck owners imeshatoka benki?',
    'wiki iliyopita walilipwa ngapi',
    'Miamala iliyotoka, ya wamiliki wa lori — wiki iliyopita: ',
  ],
  [
    'lori gani ziko dar hazina safari',
    'zenye karatasi zilizoisha zitoe',
    'Lori bila safari — Dar es Salaam · bila zenye karatasi',
  ],
  ['gari zenye inspection iliyoisha', 'zipi ziko barabarani sasa', 'Hati za ukaguzi, zilizoisha, za lori '],
  ['gari zinazorudi dar', 'zipi zina bima imeisha', 'Hati za bima, zilizoisha — lori 12 za jibu lililopita: 2\n'],
  ['gari zinazorudi dar', 'za morogoro tu', 'Safari zilizo wazi, za kurudi — Dar es Salaam · Morogoro: 2 '],
  [
    'monthly expenses hazijalipwa octoba',
    'insurance ni ngapi humo?',
    'Monthly expenses za bima, ambazo hazijalipwa — October 2026: ',
  ],
  ['tairi ngapi store', 'za 12.00 peke yake', 'Stock — Tyre 12.00 R20: zimebaki 33'],
  [
    'petty cash dar matumizi ya jana',
    'zipi za mafuta',
    'Miamala iliyotoka, ya Diesel — Petty cash Dar es Salaam · jana: ',
  ],
  // What only says how they stand narrows the list on screen, of all days widens it, and who gets it is none of it.
  ['jumla invoices za mwezi uliopita', 'zilizolipwa ni ngapi', 'Invoice zilizolipwa — mwezi uliopita: '],
  ['withdrawals za mwezi huu', 'iliyopending ni ipi', 'Miamala iliyotolewa benki, ambayo haijathibitishwa — '],
  ['insurance zilizoexpire', 'zinazoisha mwezi huu', 'Hati za bima — mwezi huu: '],
  [
    'matumizi binafsi ya Agnes Maro mwezi huu',
    'jumla yote tangu mwanzo',
    'Personal expenses — Agnes Maro · tangu mwanzo: ',
  ],
  ['comesa truck expired list', 'tuma kwa email ya grace', 'Barua pepe natuma kwenye mailbox ya kampuni tu'],
  [
    'Nionyeshe wateja wanaodaiwa',
    'mtumie mhasibu hiyo list, email yake mhasibu@harbo.co.tz',
    'Barua pepe natuma kwenye mailbox ya kampuni tu',
  ],
  [
    'invoice za Nyota ambazo hazijalipwa',
    'hizo invoice zigeuze ziwe excel',
    '✓ 8 mstari kutoka Invoice hazijalipwa — Nyota',
  ],
  [
    'Tuna pesa kiasi gani kwenye akaunti zote',
    'toa akaunti ya mishahara, zimebaki ngapi',
    'Salio la benki — bila SALARY ACCOUNT: ',
  ],
  [
    'Salio la Petty cash Dar es Salaam',
    'matumizi ya mwisho ya hiyo petty cash yalikuwa ngapi',
    'Miamala iliyotoka — Petty cash Dar es Salaam: 1 · ',
  ],
  ['tumeuza mzigo gani kwa pwani clearing mwezi wa nane', 'imelipwa?', 'Sijapata jibu '],
  // An account, a currency or a name asks about what was just told, and about nothing else.
  ['HL-0317 ya nani', 'lini walilipa?', 'HL-0317 ililipwa:\n• Malipo '],
  ['T 810 DVD iko wapi', 'imefika lini hapo', 'Safari zilizo wazi — T 810 DVD: Kasumbalesa '],
  ['gari gani limekula hela nyingi zaidi mwezi uliopita', 'nipe breakdown yake', 'Gharama — T '],
  ['HL-0317 ililipwa lini', 'akaunti gani', 'Malipo yaliyopokelewa — HL-0317: '],
  ['SO-0118 imelipwa?', 'akaunti gani', 'Miamala ya orders — "0118" · siku 365 zilizopita: 1 · '],
  ['tanganyika lake deni', 'dola?', 'Invoice hazijalipwa — Tanganyika Lake Traders · USD: '],
  ['How much is in QIM TRANSPORT dollars?', 'and the HARBO one?', 'Salio la benki — HARBO LOGISTICS dollars: USD '],
  ['salio la QIM dollars', 'na ya HARBO ya shilingi?', 'Salio la benki — HARBO LOGISTICS operations · '],
  [
    'total diesel cost for 20 December 2025',
    'which supplier gave the most that day by amount?',
    'Gharama za Diesel — 2025-12-20',
  ],
  ['magari ya Kassim Kessy ni yapi', 'yako wapi sasa', 'Lori — Kassim Kessy: 3 '],
  ['Tunamdai Nyota kiasi gani?', 'Si Nyota, Baobab', 'Invoice hazijalipwa — Baobab Timber: '],
  [
    'Deni la Gurudumu Tyres na Kibaha',
    'Tunadaiwa zaidi na nani kati yao',
    'Tunadaiwa na suppliers — Gurudumu Tyres · Kibaha',
  ],
  ['Salio la Petty cash Tunduma?', 'Who took money there yesterday', 'Miamala iliyotoka — Petty cash Tunduma · jana'],
  ['QIM dollars iliyoingia mwezi huu', 'iliyotoka?', 'Miamala iliyotoka — QIM TRANSPORT dollars · USD · mwezi huu: '],
  ['kodi ya ofisi october', 'yard?', 'Gharama za ofisi na yard za kodi — October 2026: 1 · TZS 2,400,000\n'],
  ['Jana tumelipwa ngapi?', 'Na benki kuna ngapi?', 'Salio la benki: akaunti '],
  ['salio mkuki chalinze', 'makambako nako', 'Salio la Mkuki Energies Makambako: '],
  // "Today" lies between the first and the last day.
  ['nani yuko likizo leo', 'Fatuma anarudi lini', 'Likizo — Fatuma Fungo · leo: anarudi '],
  // The other way of the road, the account with that name, and the requests for what was spoken of
  ['trucks goin to Lubumbashi', 'zinazorudi?', 'Safari zilizo wazi — Lubumbashi: 6 '],
  ['gari zinazoenda Dar', 'zinazorudi?', 'Safari zilizo wazi, za kurudi — Dar es Salaam: 12 '],
  ['jumla ya shilingi account zote', 'toa ya mishahara', 'Salio la benki — bila SALARY ACCOUNT · TZS: '],
  ['magari yaliyo njiani', 'toa ya mishahara', 'Sijapata jibu '],
  [
    'invoiced amount in november?',
    'split it by company HARBO LOGISTICS, QIM na HARBO CARRIERS',
    'Invoice — HARBO LOGISTICS · QIM TRANSPORT · HARBO CARRIERS · November ',
  ],
  ['gharama za T 202 DMW', 'basi acha, toa ya T 575 DRU', 'Gharama — T 575 DRU: '],
  [
    'T 816 DQV iko wapi?',
    'sawa, mpe dereva ujumbe wa whatsapp aharakishe',
    'Ujumbe kwa watu wengine siandiki wala situmi: hakuna kilichotumwa. Unaweza kumtumia au kumpigia mwenyewe.\n\nLori — T 816 DQV: simu',
  ],
  ['iringa garage october kazi walizofanya', 'na salio lililobaki kwao', 'Salio la Iringa Roadside Garage: '],
  ['petty cash tunduma', 'ya dar?', 'Salio la benki — Petty cash Dar es Salaam: '],
  ['T 103 ipo wap', 'ya Rashid', 'Lori T 103 DNG'],
  ['nani yuko likizo leo', 'maombi yanayosubiri', 'Maombi ya likizo ambayo hayajajibiwa: '],
  ['invoices za jana', 'hiyo ya Nyota ni ya gari gani', 'Invoice HL-0383 · Nyota Fertilisers · '],
  ['expenses za jana', 'ile ya mizani ni ya gari gani', 'Gharama — Mizani Weighbridge Agents · jana: '],
  ['juma mwinyi mkopo umebaki ngapi', 'anakatwaje kwa mwezi', 'Mkopo wa Juma Mwinyi: makato kwa mwezi TZS '],
  ['total staff loans outstanding', 'juma mwinyi kabakiza ngapi', 'Mkopo wa Juma Mwinyi: bado TZS '],
  // What a short message chooses itself holds over what was chosen before.
  ['madeni ya wateja yaliyozidi siku 30', 'ya zaidi ya 40?', 'Invoice hazijalipwa — zaidi ya siku 40'],
  ['nani tunamdai', 'nipe watano wakubwa', 'Invoice hazijalipwa, kubwa zaidi:\n• Kopa Ridge'],
  [
    'magari ya QIM TRANSPORT',
    'nipe majina ya yale ya QIM kwenye excel',
    '✓ Nafanya sasa.\n\n✓ 25 mstari kutoka Lori — QIM',
  ],
  ['escort ya T221DVF', 'gari lingine lililokuwa na escort?', 'Gharama za escort — bila T221DVF · '],
  ['salio la operations', 'salio la dola', 'Salio la benki — HARBO LOGISTICS dollars · USD: '],
  ['invoice za Umoja Relief', 'ambazo wamemaliza kulipa', 'Invoice zilizolipwa — Umoja Relief Logistics: '],
  ['QIM collections imeingia ngapi mwezi huu', 'ilotoka?', 'Miamala iliyotoka — QIM TRANSPORT collections · '],
  [
    'diesel ambazo hazijalipwa mwezi uliopita',
    'supplier gani anadai zaidi',
    'Gharama za Diesel, ambazo hazijalipwa — ',
  ],
  [
    'Mpaka Clearing anatudai',
    'gari gani na sh ngapi kila moja',
    'Gharama ambazo hazijalipwa — Mpaka Clearing Agents: ',
  ],
  ['kopa ridge wanadaiwa?', 'weka kwenye excel', '✓ '],
  // Whoever or whatever does something, or gets it, is the one that was told, on the days that were spoken of.
  ['gari gani imekula mafuta mengi mwezi uliopita', 'ilienda wapi mwezi huo', 'Safari — T '],
  ['gari gani imekula mafuta mengi mwezi uliopita', 'ilikuwa na safari gani', 'Safari — T '],
  ['Jengo wamelipa ngapi october', 'tuliwainvoice ngapi mwezi huohuo', 'Invoice — Jengo Cement Works · October 2026: '],
  ['trip 1203 imetumia bei gani', 'imeleta ngapi', 'Invoice — 1203: 1 '],
  ['gharama za safari hii ya T 876 DPT', 'na tumewacharge ngapi hao Karanga', 'Invoice — Karanga Oils · 1276: 1 '],
  ['petty cash tunduma imebakia', 'jana ilitumika wapi', 'Miamala iliyotoka — Petty cash Tunduma · jana: 4 '],
  ['T 103 DQC gharama za mwezi uliopita', 'ilisafiri wapi mwezi huo', 'Safari — T 103 DQC · mwezi uliopita: '],
  ['invoice kubwa kuliko zote mwezi uliopita', 'ilikuwa ya safari gani', 'Invoice — '],
  ['safari gani imetumia pesa nyingi mwezi uliopita', 'ilikuwa ya mteja gani', 'Safari — '],
  ['gari gani imeingiza hela nyingi mwezi uliopita', 'na gharama zake', 'Gharama — T '],
  ['mteja Kopa Ridge anadaiwa ngapi', 'safari zao ziko wapi', 'Safari zilizo wazi — Kopa Ridge Mining: '],
  ['invoice za jana', 'ni za safari gani', 'Invoice — jana: '],
  ['gharama za T 103 DQC', 'mafuta hapana', 'Gharama bila za Diesel — T 103 DQC: '],
  ['876 ipo wapi', 'ya DPT', 'Lori T 876 DPT'],
  ['gari hazina dereva', 'hazina trela', 'Lori bila trailer: 5 '],
  [
    'gari gani zinarudi dar',
    'zilizopita morogoro tu',
    'Safari zilizo wazi, zilizopita, za kurudi — Dar es Salaam · Morogoro: 4 ',
  ],
  // What is asked of all is told by those of which it isn't so.
  ['safari za Kopa Ridge mwezi uliopita', 'zote zina invoice?', 'Safari bila invoice — Kopa Ridge Mining · '],
  ['Magari mangapi yamekwama Kasumbalesa?', 'yaliyoko Tunduma je', 'Safari zilizo wazi — Tunduma: '],
  ['magari yaliyopo Kasumbalesa', 'yanayopanda Lubumbashi tu', 'Safari zilizo wazi — Kasumbalesa · Lubumbashi: '],
  ['mdhamini wa Juma Mwinyi nani', 'na simu ya Juma mwenyewe', 'Juma Mwinyi:\n• Simu: '],
  // Whatever else its words may mean, it is about what was just told.
  ['gharama za T 229 DFC', 'imebaki ngapi', 'Gharama ambazo hazijalipwa — T 229 DFC: '],
  ['977 DCF papers zipi zimekwisha', 'zinazokaribia?', 'Hati zinazoisha karibuni — T 977 DCF: '],
  // Whoever came first is the one, and not anybody who was paid.
  ['nani anatudai zaidi', 'tulimlipa mara ya mwisho lini', 'Miamala iliyotoka — '],
  ['nani yuko likizo leo', 'anarudi lini Deogratias', 'Likizo — Deogratias Mbilinyi'],
  // Money that moved came from somebody and went to somebody, whichever way it was spoken of.
  [
    'HARBO operations imetoa ngapi mwezi uliopita',
    'kubwa ilienda wapi',
    'Miamala iliyotoka — HARBO LOGISTICS operations · mwezi uliopita, kubwa zaidi:',
  ],
  [
    'QIM collections imepokea ngapi mwezi uliopita',
    'ndogo ilitoka kwa nani',
    'Miamala iliyoingia — QIM TRANSPORT collections · mwezi uliopita, ndogo zaidi:',
  ],
  // What is left of a debt is no payment.
  ['Twiga Tiles wamelipa ngapi mwezi uliopita', 'iliyobaki ni ngapi', 'Invoice hazijalipwa — Twiga Tiles: '],
  ['tumemlipa Gurudumu ngapi mwezi uliopita', 'iliyobaki ni ngapi', 'Tunadaiwa na Gurudumu Tyres'],
  ['bima salama tunadaiwa ngapi', 'gari zipi hizo', 'Monthly expenses ambazo hazijalipwa — Bima Salama Insurance: 9 '],
  ['gurudumu tyres wanatudai kiasi gani', 'order ipi kubwa', 'Order hazijalipwa — Gurudumu Tyres, kubwa zaidi:'],
  ['order za store ambazo hatujalipa', 'fungua ile ya 7.68m', 'Order — SO-0095: '],
  ['Twiga Tiles hawajalipa invoice zipi', 'the 3.9m one, which truck?', 'Invoice HC-0283 · Twiga Tiles · '],
  ['invoice 347 ya nani', 'fungua hiyo invoice', 'Sawa — nimefungua Invoices.\nTafuta: HL-0347'],
  [
    'T 619 DKW imefika Tunduma',
    'na T 726 DLK imetoka Mbeya',
    'Sijaweka position ya T 619 DKW, T 726 DLK. Unamaanisha hii? Jibu ndio',
  ],
  ['fungua trucks', 'hapana, namaanisha trips', 'Sawa — nimefungua Trips.'],
  ['salio la Petty cash Tunduma', 'hela iliyotoka mwisho hapo ni ngapi', 'Miamala iliyotoka — Petty cash Tunduma: '],
  ['bima zinazoisha mwezi ujao', 'ambazo zimeshapita?', 'Hati za bima, zilizoisha: '],
  ['which trucks have no trip', 'list them with the driver', 'Lori bila safari: 24\n• T '],
  ['nani dereva wa T 504 DWS', 'na gari nyingine T 509 DUC inaendeshwa na nani', 'Lori — T 509 DUC: dereva '],
  ['Twiga Tiles wamebadilisha simu, sasa ni 0767340912', 'email yao a@twiga.example weka pia', 'Sijabadilisha kitu: '],
  ['personal expenses Agnes Maro', 'kodi ya nyumba ilikua?', 'Personal expenses — Agnes Maro · "kodi" · '],
  ['nani anatudai kwenye matairi', 'tuna salio gani kwao', 'Salio la Gurudumu Tyres · Kibaha Tyre Centre: '],
  ['deni la Ulinzi Escort ni ngapi?', 'wana salio gani kwetu mpaka sasa?', 'Salio la Ulinzi Escort Services: '],
  ['ubovu wa 221 DVF ni nini', 'nani amepewa kazi', 'Ubovu ulioripotiwa — T 221 DVF: anayeshughulikia '],
  // What hasn't been touched isn't paid by half, and the largest of several payments is one of them.
  [
    'invoice za mwezi uliopita',
    'ambazo hazijaguswa kabisa?',
    'Invoice hazijalipwa, bila zilizolipwa sehemu — mwezi uliopita: ',
  ],
  [
    'wateja wamelipa ngapi mwezi uliopita',
    'kubwa kuliko zote ya nani?',
    'Malipo yaliyopokelewa — mwezi uliopita, kubwa zaidi:\n• 20',
  ],
  [
    'nani tunamdai pesa nyingi kuliko wote',
    'nipe top 5 pdf',
    '✓ Nafanya sasa.\n\n✓ 5 mstari kutoka Invoice hazijalipwa',
  ],
  // All customers are no longer the one who was spoken of, but all invoices are still his.
  ['Kopa Ridge anadaiwa ngapi', 'wateja wote wanadaiwa ngapi?', 'Invoice hazijalipwa: wateja '],
  ['gharama za T 103 DQC mwezi uliopita', 'magari yote yametumia ngapi', 'Gharama — mwezi uliopita: lori '],
  ['invoice za Kopa Ridge', 'zote ni ngapi?', 'Invoice — Kopa Ridge Mining: '],
  ['lst ya magari excel', 'weka zile za QIM TRANSPORT tu', 'Nita-export Lori — QIM TRANSPORT — '],
  ['brekdowns zilizo wazi', 'fundi ametumwa?', 'Ubovu ulioripotiwa'],
  // Whoever asks for the sum asks for no single one.
  [
    'Kopa Ridge invoice yao kubwa ni ipi',
    'total ya mwezi uliopita yote',
    'Invoice — Kopa Ridge Mining · mwezi uliopita: ',
  ],
  ['Jengo Cement walilipa lini mara ya mwisho', 'jumla yote?', 'Malipo yaliyopokelewa — Jengo Cement Works: '],
  ['T 816 DQV iko wap', 'dereva nani na namba yake', 'Lori — T 816 DQV: dereva '],
  ['mwenye T 945 DUC nani', 'ana gari nyingine?', 'Lori — Kassim Kessy: lori '],
  ['stock orders hazijalpwa kabisa', 'zilizolipwa nusu?', 'Order zilizolipwa sehemu: '],
  // A remark first, another truck, another customer, and what a form was opened for
  ['T 202 DMW dereva nani', 'hiyo nimeipata, na T 919 DBP', 'Lori — T 919 DBP: dereva '],
  ['Diesel ya T 103 DQC mwezi huu', 'hapana nilimaanisha DNG', 'Gharama za Diesel — T 103 DNG · mwezi huu: '],
  [
    'Simba Cement wanadaiwa ngapi',
    'aa samahani nilikua namaanisha Jengo',
    'Invoice hazijalipwa — Jengo Cement Works: ',
  ],
  ['Who is our biggest debtor?', 'T 202 DMW dereva nani', 'Lori — T 202 DMW: dereva '],
  // Something else of the rows that were told: of their people, of the few that were chosen, of what one truck carries
  ['mteja gani alilipa mwezi uliopita', 'bado anadaiwa?', 'Invoice hazijalipwa — '],
  ['Nani ana madeni ya zaidi ya siku 90?', 'namba zao', 'Hakuna wa kuuliza: Invoice hazijalipwa — '],
  ['invoice kubwa tatu ambazo hazijalipwa', 'za wateja gani', 'Invoice hazijalipwa: wateja '],
  ['mzigo uliopo kwenye T 103 DQC ni wa nani', 'amelipa?', 'Invoice — 1'],
  ['mwezi uliopita gharama kubwa zaidi ni ipi', 'imelipwa?', 'Gharama — mwezi uliopita, kubwa zaidi:'],
  ['Kassim Kessy ana gari ngapi? mmiliki sio dereva', 'majina ya madereva wao', 'Lori — Kassim Kessy: 3 '],
  ['T 103 DQC imetumia mafuta kiasi gani', 'mbona mara tatu siku moja?', 'Kwa nini, rekodi hazisemi.'],
  ['nani dereva wa T 103 DQC', 'mmiliki huyo ana gari zingine?', 'Lori — Abdallah Athumani: '],
  ['Which truck earned the most last month?', 'who drives it', 'Lori — T '],
  // English tells by the order of its words that nothing is asked.
  ['Unpaid invoices of Karanga Oils', 'they always pay late', 'Sawa. '],
  ['any breakdowns', 'Poor guys', 'Sawa. '],
  ['trips to Ndola', "doesn't surprise me", 'Sawa. '],
  // "The third one" is a line of the list.
  ['Which trucks are at Kasumbalesa?', "who's driving the third one", 'Lori — T 202 DMW: dereva '],
  ['Show me the unpaid orders at Gurudumu', 'did we ever pay them this year', 'Miamala iliyotoka — Gurudumu Tyres · '],
  // What an English verb says in several words, a Swahili one says in one: it is asked in that way.
  ['Show me trips to Ndola', "Which haven't arrived yet?", 'Safari zilizo wazi, ambazo hazijafika — Ndola: '],
  [
    'Diesel costs of T 617 DAR this month',
    'which stations did it fill up at',
    'Gharama za Diesel — T 617 DAR · mwezi huu: s',
  ],
  ['breakdowns?', 'is anybody on it', 'Ubovu ulioripotiwa: anayeshughulikia '],
  ['T 999 ABC iko wapi?', 'ooh samahani ni T 919 DBP', 'Lori T 919 DBP'],
  ['Check invoice QT 0381 status', 'who drove that one', 'Invoice — QT-0381: dereva '],
  // All that chose the rows before stays, but for what is replaced
  [
    'Jengo tuna safari ngapi zinaendelea?',
    'hiyo inayorudi Dar imebeba nini',
    'Safari zilizo wazi, za kurudi — Jengo Cement Works · Dar es Salaam: ',
  ],
  [
    'wamiliki wa magari wamelipwa ngapi mwezi uliopita kutoka QIM collections',
    'na kutoka HARBO operations?',
    'Miamala iliyotoka, ya wamiliki wa lori — HARBO LOGISTICS operations · mwezi uliopita: ',
  ],
  [
    'show me unpaid invoices of HARBO CARRIERS in dollars',
    'and Kopa Ridge?',
    'Invoice hazijalipwa — HARBO CARRIERS · Kopa Ridge Mining · USD: ',
  ],
  [
    'gharama za T 632 DFU kwa hii trip ya kutoka Lubumbashi ni zipi',
    'ipi bado hatujailipa',
    'Gharama ambazo hazijalipwa, za safari hii — Lubumbashi · T 632 DFU: ',
  ],
  [
    'magari yanayorudi Dar yamefika wapi',
    'ondoa yale ambayo bado yanapakia',
    'Safari zilizo wazi, za kurudi, bila zinazopakia — Dar es Salaam: ',
  ],
  ['Gari zinazoenda Ndola ni ngapi na zimefika wapi', 'zipi zimeshafika', 'Safari zilizo wazi, zilizofika — Ndola: '],
  ['tuna madereva wangapi kwa sasa', 'na gari zisizo na dereva', 'Lori bila dereva: 4\n'],
  ['nani anaendesha T 676 DLG', 'kuna gari nyingine ambazo hazina dereva?', 'Lori bila dereva — bila T 676 DLG: 3\n'],
  [
    'nani anaendesha T 676 DLG',
    'kuna nyingine ya QIM iliyo free Dar?',
    'Lori bila safari — QIM TRANSPORT · Dar es Salaam · ',
  ],
  // Others stand in the same list, unless that can't tell what is asked.
  [
    'salio letu kwa Mkuki Chalinze',
    'na vituo vingine vya mafuta',
    'Salio la suppliers wa mafuta — bila Mkuki Energies Chalinze: ',
  ],
  ['brake pads zimebaki ngapi store', 'kuna oda nyingine tumeagiza?', 'Order — Brake pads, set: '],
  [
    'invoice HC-0361 imelipwa?',
    'how many others do they owe',
    'Invoice hazijalipwa — Kopa Ridge Mining · bila HC-0361: 31 ',
  ],
  ['brake pads tuliagiza lini', 'vitu gani vingine vimebaki vichache', 'Stock — bila Brake pads, set, ndogo zaidi:'],
  // Whoever is named is known, and so are his numbers.
  ['Jengo wanadaiwa ngapi', 'nipe namba ya mtu wao wa kuongea nae kuhusu malipo', 'Jengo Cement Works:\n• Simu: '],
  ['gari gani imetumia diesel nyingi Desemba', 'imefanya safari ngapi', 'Safari — T 636 DEX · '],
  [
    'which driver did the most trips this month',
    'how much allowance did he get',
    'Gharama za posho — Stella Mwakalinga · ',
  ],
  ['how many QIM trucks are working', 'and the ones not working', 'Lori ambayo hayatumiki — QIM TRANSPORT'],
  ['Kopa Ridge balance', 'is any of it overdue?', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ['bei ya diesel kwa lita mwezi huu', 'itapanda Januari?', 'Ya mbele, rekodi hazisemi. Hizi ndizo zilizoandikwa.'],
  // What was told already is the answer, where it holds what is asked.
  ['mishahara ya Desemba jumla ngapi', 'tumeshalipa kiasi gani', 'Mishahara — December 2026: '],
  [
    'petty cash Dar wiki hii imetoka ngapi',
    'zilienda wapi',
    'Miamala iliyotoka — Petty cash Dar es Salaam · wiki hii: D',
  ],
  ['safari zilizoanza tangu Jumatatu', 'zipi kati ya hizo hazina invoice', 'Safari zilizoanza, bila invoice — tangu '],
  ['list ya magari yote kwa excel', 'toa yale ambayo hayafanyi kazi', 'Nita-export Lori bila ambayo hayatumiki — 60 '],
  [
    'posho za wiki hii ni ngapi',
    'mbona kubwa hivyo',
    'Kwa nini, rekodi hazisemi. Hizi ndizo zilizoandikwa.\n\nGharama za posho — wiki hii: ',
  ],
  ['tumeweka mafuta lita ngapi mwezi uliopita', 'shilingi ngapi hiyo?', 'Gharama za Diesel — mwezi uliopita: '],
  ['mzigo uliopo kwenye T 103 DQC ni wa nani', 'mteja amelipa?', 'Invoice — 1'],
  ['nani ana deni kubwa kwenye HARBO CARRIERS', 'anadaiwa invoice ngapi', 'Invoice hazijalipwa — HARBO CARRIERS · '],
  [
    'diesel ya T 632 DFU mwezi uliopita',
    'hiyo ya Nuru Tunduma ilikuwa lita ngapi',
    'Gharama za Diesel — Nuru Petroleum Tunduma · T 632 DFU · mwezi uliopita: ',
  ],
  ['mapato ya T 103 DQC mwezi uliopita', 'gharama zake', 'Gharama — T 103 DQC · mwezi uliopita: '],
  [
    'deni la Mlima Steel',
    'za dola achana nazo, shilingi ni ngapi?',
    'Invoice hazijalipwa — Mlima Steel & Pipes · TZS: ',
  ],
  ['Oda za stock za mwezi uliopita', 'hapo tunadaiwa ngapi', 'Order hazijalipwa — mwezi uliopita: '],
  ['border clearance ya mwezi uliopita', 'gharama zote za trips za mwezi huo kwa aina', 'Gharama — mwezi uliopita: '],
  ['petty cash Tunduma ina ngapi', 'mara ya mwisho kuongezewa ni lini', 'Miamala iliyoingia — Petty cash Tunduma: '],
  ['nataka kusajili supplier mpya', 'Chalinze Auto Electric, ni garage, simu 0713 440 951', 'Nitaunda supplier mpya '],
  ['nataka kuongeza mteja', 'Ruvuma Coffee Exporters, Songea', 'Nitaunda mteja '],
  ['fungua wateja', 'Tanga yupo nani?', 'Wateja — Tanga: 1'],
  ['Akaunti za dola zina salio kiasi gani?', 'what about the other accounts?', 'Salio la benki — TZS: '],
  ['T 726 DLK iko wapi?', 'How much has this trip cost?', 'Gharama za safari hii — T 726 DLK: '],
  [
    'Kibaha Tyre Centre wanatudai ngapi',
    'tunadaiwa ngapi hasa kwenye oda',
    'Order hazijalipwa — Kibaha Tyre Centre: 5 ',
  ],
  [
    'diesel ya wiki iliyopita',
    'tulinunua wapi zaidi',
    'Gharama za Diesel — wiki iliyopita, kubwa zaidi:\n• Mkuki Energies',
  ],
  ['mafuta Desemba kwa kila kituo', 'bei ya lita kwa wastani kila kituo', 'Gharama za Diesel — December 2026: '],
  ['gharama za Oktoba mpaka Desemba', 'idadi ya safari pia', 'Safari — 2026-10-01 – 2026-12-31: '],
  ['T 632 DFU iko wapi?', 'mafuta iliyojaza tarehe 26 yalilipwa?', 'Gharama za Diesel, zilizolipwa — T 632 DFU · '],
  ['gari zilizopo Ndola', 'do they have anything to carry back?', 'Safari zilizo wazi, za kurudi — Ndola: hakuna.'],
  ['Whose truck is T 693 DPT?', 'does he have others with us', 'Lori — Abdallah Athumani: lori T 103 DQC, T 693 DPT'],
  ['oil filter zimebaki ngapi', "what's running out", 'Stock, ndogo zaidi:\n• Brake pads'],
  ['safari tano za mwisho za T 476 DMU', 'sasa hivi ipo safari?', 'Safari zilizo wazi — T 476 DMU: hakuna.'],
  ['wateja watatu wenye madeni makubwa', 'acha kwanza, nitampigia', 'Sawa. '],
  ['Order za Gurudumu hazijalipwa', 'what do they all come to?', 'Order hazijalipwa — Gurudumu Tyres: '],
  [
    'trip zote za Lubumbashi ambazo ziko wazi',
    'nataka za kwenda tu, zinazorudi toa',
    'Safari zilizo wazi, bila za kurudi — Lubumbashi: 8 ',
  ],
  // The days that chose the rows choose the last of them, too; one record has no invoices of its own.
  ['invoice hazijalipwa za mwezi uliopita', 'mbili za mwisho', 'Invoice hazijalipwa — mwezi uliopita: 2 '],
  ['miamala ya mwisho ya petty cash dar', 'na ya tunduma?', 'Miamala — Petty cash Tunduma: 10 · '],
  ['invoice zilizolipwa', 'jumla yake?', 'Invoice zilizolipwa: '],
  ['order zilizolipwa za Kibaha Tyre Centre', 'zake ambazo bado', 'Order hazijalipwa — Kibaha Tyre Centre: 5 '],
  ['invoice za T 103 DQC hazijalipwa', 'zipo ngapi', 'Invoice hazijalipwa — T 103 DQC: '],
  ['invoice hazijalipwa za QIM TRANSPORT', 'nani anaongoza?', 'Invoice hazijalipwa — QIM TRANSPORT, kubwa zaidi:'],
  ['gharama za T 221 DVF mwezi uliopita', 'invoice zake ambazo bado', 'Invoice hazijalipwa — T 221 DVF: 6 '],
  ['invoice kubwa zaidi ya Umoja Relief', 'their unpaid invoices', 'Invoice hazijalipwa — Umoja Relief Logistics: 12 '],
  ['how much do we owe Fundi Truck Spares', 'tunadaiwa nao ngapi?', 'Tunadaiwa na Fundi Truck Spares:'],
  ['who owns T 636 DEX', 'bima yake inaisha lini?', 'Hati za bima — T 636 DEX: '],
  ['T 744 DBK ni ya nani', 'ana zingine?', 'Lori — Kassim Kessy: '],
  [
    'Umoja Relief wanadaiwa ngapi za mwezi uliopita',
    'and in total?',
    'Invoice hazijalipwa — Umoja Relief Logistics: 12 ',
  ],
  ['add supplier Mbeya Batteries Centre simu 0754 220 118', 'spare parts', 'Nitaunda supplier mpya '],
  [
    'mafuta tuliyochukua Nuru Tunduma mwezi uliopita',
    'Isaka pia',
    'Gharama za Diesel — Nuru Petroleum Isaka · mwezi uliopita: ',
  ],
  ['Salio la suppliers wa mafuta', 'yupi yupo chini zaidi', 'Salio la suppliers wa mafuta, ndogo zaidi:'],
  ['Ziwa Grain wanadaiwa dola ngapi', 'na shilingi ngapi?', 'Invoice hazijalipwa — Ziwa Grain Millers · TZS: '],
  ['deni la Ziwa Grain', 'mbona shilingi? wao tunawainvoice kwa dola tu', 'Kwa nini, rekodi hazisemi.'],
  ['excel ya invoice za Twiga hazijalipwa', 'ongeza column ya bima', 'Safu (columns) za faili siwezi kubadilisha'],
  ['safari za Twiga Tiles', 'zimefika ngapi', 'Safari zilizo wazi, zilizofika — Twiga Tiles: '],
  ['Which trucks are at the border?', 'how long has the first one been there?', 'Safari zilizo wazi, mpakani — T '],
  ['deni la Karanga Oils', 'invoice ya zamani zaidi ni ipi', 'Invoice hazijalipwa — Karanga Oils, ya zamani zaidi:'],
  ['fungua ukurasa wa madereva', 'sasa invoices', 'Sawa — nimefungua Invoices.'],
  ['which truck does Frank Mfinanga drive?', 'where are those two now', 'Lori — Frank Mfinanga: 2'],
  ['statement ya Kibaha Tyre Centre', 'iweke kwenye pdf', 'Supplier balance report exported '],
  [
    'customers based in Zambia',
    'which one of the two owes us more',
    'Invoice hazijalipwa — Mto Copper Traders · Safina Cold Foods, kubwa zaidi:',
  ],
  ['Kopa Ridge wanadaiwa kiasi gani?', 'wateja wetu wote ni akina nani?', 'Wateja: 14'],
  ['Nani wanadaiwa?', 'namba zao za simu?', 'Invoice hazijalipwa: 164 '],
  ['Nani wanadaiwa?', 'nianze na nani?', 'Invoice hazijalipwa (ya 1):\n• Kopa Ridge Mining: '],
  ['Magari gani yako mpakani?', 'nipe namba za madereva', 'Safari zilizo wazi, mpakani: 11 '],
  ['Bima gani zinaisha mwezi ujao?', 'za nani?', 'Hati za bima — mwezi ujao: '],
  ['Order za mwezi uliopita', 'za nani?', 'Order — mwezi uliopita: '],
  ['order kubwa zaidi ambayo haijalipwa', 'ya nani?', 'Order — SO-0095: supplier Kibaha Tyre Centre'],
  [
    'QT-0374 status',
    'mteja huyo ana nyingine ngapi hazijalipwa',
    'Invoice hazijalipwa — Karanga Oils · bila QT-0374: 10 ',
  ],
  // In the midst of a list, a name is what the list has by it.
  ["what's still unpaid from November?", "just QIM's", 'Invoice hazijalipwa — QIM TRANSPORT · November 2026: '],
  ['salio za account zote', 'ya Mbeya ina ngapi?', 'Salio la benki — Fuel float: '],
  [
    'gharama za mpakani mwezi huu kwa supplier',
    'Mpaka vs last month?',
    'Gharama za mpakani — Mpaka Clearing Agents:\n',
  ],
  // Of the very rows that were told, whichever list tells it of them.
  ['gharama tano kubwa za mwezi huu', 'ni za magari gani?', 'Gharama — mwezi huu: lori 5'],
  ['invoice tatu za mwisho', 'madereva wao ni nani?', 'Invoice: madereva 3'],
  ['invoices za Twiga Tiles hazijalipwa', 'hizo gari ziko wapi?', 'Safari zilizo wazi — lori '],
  ['lori gani bima zao zinaisha mwezi ujao?', 'zimebeba mzigo wa wateja gani?', 'Safari zilizo wazi — lori '],
  ['magari yaliyoko Kabanga', 'hao wateja bado wanadaiwa?', 'Invoice hazijalipwa — Mlima Steel & Pipes · Umoja '],
  ['magari yaliyoko Kabanga', 'ya Mlima imetoka Dar lini', 'Safari zilizo wazi, zilizoanza — T 748 DUG: '],
  [
    'trucks at the border',
    'the Twiga one, who drives it?',
    'Safari zilizo wazi, mpakani — T 810 DVD: dereva Frank Makame',
  ],
  ['invoice za Kopa Ridge hazijalipwa', 'wamebeba nini sasa hivi?', 'Safari zilizo wazi — Kopa Ridge Mining: '],
  ['wateja wa Lusaka', 'wanadaiwa?', 'Invoice hazijalipwa — Safina Cold Foods: '],
  ['malipo 5 ya mwisho kwa suppliers', 'yalitoka akaunti gani?', 'Miamala iliyotoka — 5 za jibu lililopita'],
  [
    'Jengo Cement wana gari ngapi njiani',
    'zote ziko kasumbalesa??',
    'Safari zilizo wazi — Kasumbalesa · T 816 DQV · T 229',
  ],
  ['T 160 DXJ na T 977 DCF ziko wapi', 'hizo zingine za Chalinze?', 'Safari zilizo wazi — Chalinze · bila T '],
  ['invoice ya mwisho ni ipi', 'ya nani?', 'Invoice: mteja Nyota Fertilisers'],
  ['nifungulie stock orders', 'tafuta gurudumu humo', 'Sawa — nimefungua Stock Orders.\nTafuta: gurudumu'],
  // What an account has paid, got and holds is asked of it without its name.
  [
    'petty cash Tunduma ina ngapi',
    'wiki hii imelipa posho ngapi?',
    'Miamala iliyotoka, ya posho — Petty cash Tunduma · ',
  ],
  ['posho zilizotoka petty cash Tunduma leo', 'ilijazwa lini?', 'Miamala iliyoingia — Petty cash Tunduma: 20'],
  ['petty cash Dar mwezi huu imetoa ngapi', 'ya Tunduma je ina ngapi', 'Salio la benki — Petty cash Tunduma: TZS '],
  ['fuel float ina ngapi', 'inatosha diesel ya kesho?', 'Salio lililopo:\n• Fuel float: TZS 12,600,000 · siku '],
  // What comes in, goes out and is earned is asked of the days that were spoken of.
  ['invoices this month compared to November', 'and how much money came in', 'Malipo yaliyopokelewa:\n• November '],
  ['compare November and December, income na expenses', 'gharama gani imepanda zaidi', 'Gharama:\n• November 2026: '],
  ['diesel ya Novemba ilikuwa ngapi', 'na wateja walitulipa ngapi', 'Malipo yaliyopokelewa — November 2026: '],
  ['trucks at the border', 'which ones have no trip at all', 'Lori tayari kwa mzigo'],
  ['gharama za T 928 DVC mwezi huu', 'ilitengenezwa garage gani', 'Gharama za matengenezo — T 928 DVC: supplier '],
  // The accounts tell who was paid, and the costs what for.
  ['pesa iliyotoka mwezi huu', 'ya diesel tu', 'Gharama za Diesel — mwezi huu: '],
  ['top 5 customers this month', 'and who owes us the most?', 'Invoice hazijalipwa, kubwa zaidi:\n• Kopa Ridge '],
  // A truck has a profit, and no single invoice or cost.
  [
    'which trucks made the most money last month',
    'top 5, after expenses',
    'Faida — mwezi uliopita, kubwa zaidi:\n• T ',
  ],
  ['kampuni gani ina faida zaidi mwezi huu', 'na gari zipi zina hasara', 'Faida — kila lori zenye hasara · mwezi huu'],
  ['matengenezo ya mwezi huu', 'garage ya Morogoro tu', 'Gharama za matengenezo — Morogoro Diesel Clinic · '],
  ['Halima ameomba advance ya ngapi', 'mshahara wake ni ngapi', 'Mishahara ya mwezi huu — Halima Omari: TZS '],
  // Whoever asks for parts gets them, also where they stood there already.
  ['faida ya mwezi huu', 'kila kampuni peke yake', 'Faida — mwezi huu: TZS '],
  [
    'trips ngapi zimeanza wiki iliyopita',
    'break last week down by company',
    'Safari zilizoanza — wiki iliyopita: kampuni',
  ],
  ['gharama za december kwa aina', 'just repairs, per truck', 'Gharama za matengenezo — December 2026: 9 · '],
  [
    'wateja gani hawajalipa hata shilingi wiki hii',
    'nipe na namba zao za simu',
    'Mlima Steel & Pipes (mteja):\n• Simu: ',
  ],
  [
    'naomba statement ya Mto Copper ya december',
    'excel',
    '✓ 10 mstari kutoka Invoice — Mto Copper Traders · December 2026, na 5 ',
  ],
  // An answer is about just those who were spoken of, and about everybody where it asks for any.
  [
    'wateja 3 wanaodaiwa pesa nyingi zaidi',
    'how much of that is older than 30 days',
    'Invoice hazijalipwa — Kopa Ridge Mining · Mlima Steel & Pipes · Jengo Cement Works · zaidi ya siku 30, ',
  ],
  [
    'magari 3 yaliyotumia diesel nyingi mwezi huu',
    'ya hayo, matengenezo ni ngapi',
    'Gharama za matengenezo — T 636 DEX · T 764 DHM · T 103 DQC · mwezi huu: ',
  ],
  [
    'which trucks did Morogoro Diesel Clinic repair in december',
    'drivers phone numbers please',
    'Lori — T 575 DRU · T 105 DYL · T 938 DBQ · T 403 DGH · T 928 DVC · T 636 DEX: 6 ',
  ],
  ['gharama za trip 1203', 'mteja analipa ngapi', 'Invoice — 1203: '],
  ['T 105 DYL costs this month', 'what did the customer pay', 'Invoice — T 105 DYL · mwezi huu: 3 '],
  ['gharama za T355DNJ kwa safari ya sasa', 'tunabaki na ngapi', 'Faida — 1108: '],
  ['hapo trip 1108 diesel ni ngapi', 'na T 355 DNJ mwezi mzima faida yake', 'Faida — T 355 DNJ · mwezi huu: '],
  [
    'miamala ya HARBO LOGISTICS operations leo',
    'kuna malipo yoyote zaidi ya milioni 5 yametoka benki wiki hii?',
    'Miamala iliyotoka — zaidi ya TZS 5,000,000 · wiki hii: 2 ',
  ],
  // Another end of the road takes the place of the one before, and so does what the rows can't be.
  ['zinazorudi dar ziko ngapi', 'na za kwenda lubumbashi', 'Safari zilizo wazi — Lubumbashi: 8 '],
  ['trucks going to mwanza', 'and the ones to bujumbura', 'Safari zilizo wazi — Bujumbura: 2 '],
  [
    'T 103 DNG iko wapi',
    'trucks zingine zinazoenda lubumbashi ziko wapi',
    'Safari zilizo wazi — Lubumbashi · bila T 103 DNG: 7 ',
  ],
  [
    'T 726 DLK iko wapi',
    'gari zingine za umoja relief ziko wapi',
    'Safari zilizo wazi — Umoja Relief Logistics · bila ',
  ],
  ['top 5 trucks kwa trips december', 'na zipi hazijafanya hata trip moja', 'Lori bila safari — December 2026: 4\n'],
  // What one truck does now, it does by itself.
  ['comesa ya T 504 DWS inaisha lini', 'na T 728 DWS iko free nayo?', 'Lori — T 728 DWS: '],
  ['which trucks loaded yesterday', 'has 355 left already', 'Safari zilizo wazi — T 355 DNJ: Lubumbashi (Loading'],
  // Of those that arrived today, one is at it.
  [
    'which trucks arrived today',
    'which one is offloading',
    'Safari zilizo wazi, zinazoshusha — T 928 DVC · T 636 DEX: 1 ',
  ],
  [
    'zipi ziko dar hazina safari na zina dereva',
    'ipi imekaa siku nyingi zaidi bila kazi',
    'Lori zisizo na safari zenye dereva — Dar',
  ],
  [
    'gari ipi imeingiza hela nyingi november',
    'ukitoa gharama zake imebaki sh ngapi',
    'Faida — T 876 DPT · November 2026: ',
  ],
  ['who is driving for us to kigali now', 'and coming back from there', 'Safari zilizo wazi — Kigali: 2 '],
  [
    'foleni ya tunduma leo ikoje',
    'gari zetu zilizovuka hapo wiki hii zilikaa siku ngapi',
    'Siku za kusubiri mpakani — Tund',
  ],
  [
    "where are mariam shayo's trucks",
    'zipi ziko ndola',
    'Safari zilizo wazi — Mariam Shayo · Ndola: lori T 402 DAB, T 381',
  ],
  // Where the one load isn't there yet, it is told where that is.
  [
    'mizigo ya mlima steel iko wapi',
    'ile ya bujumbura imevuka?',
    'Safari zilizo wazi, zilizovuka mpaka — Mlima Steel & Pipes · Bujumbura: hakuna.\n\nSafari zilizo wazi — Mlima Steel',
  ],
  // Nobody is named who would have told it.
  [
    'Twiga says one of our trucks came to Ndola yesterday but nobody will touch it before Thursday. Which truck is that and who is driving?',
    'How long do we normally need for Dar Ndola, start to end?',
    'Sijapata jibu',
  ],
])('after "%s", "%s" is understood', async (before, words, reply) => {
  // A talk for each row, all on the same books. A row can therefore be run, moved or left out by
  // itself, and the same first message may stand in several rows, each time with another second
  // one, to show how the wording alone turns the answer.
  const talk = startTalk('CEO', books);
  // The reply to the first message isn't checked. If a row fails, it is worth looking at this
  // reply first: where the first question was already misread, the second has the wrong list to go
  // on with, and the fault isn't in the follow-up.
  await talk.says(before);
  // Taken between the two messages, so only the second one is watched. It is compared with itself
  // and not with a fixed number, because the books are shared: what they hold at this point
  // doesn't have to be the same for each row.
  const sent = talk.side.bookings.length;
  // Only the text is taken from the reply. Some rows expect a page to be opened or a file to be
  // made, and they too are judged by the sentence that says so, not by the page or file itself.
  const { message } = await talk.says(words);
  // Cuts the reply to the length of the expected text and compares the two. With `startsWith` a
  // failure would say just "false"; this way it shows what the reply began with instead. In the
  // headings, a dash comes before the limits, "·" stands between them, "bila" means "without", and
  // "kubwa zaidi" or "ndogo zaidi" means that the rows are ranked from the largest or the
  // smallest. So "Gharama bila za Diesel — mwezi huu: " reads: costs without diesel, this month.
  expect(message.slice(0, reply.length)).toBe(reply);
  expect(talk.side.bookings).toHaveLength(sent);
});

// When one message has asked two things, a short follow-up that swaps the month or the truck has
// to be applied to both. Answering only the last part would be easy to miss, as what is told would
// still be correct.
test('another month, or another truck, is asked of all parts of the question before it', async () => {
  // All turns of the loop go on in this one talk. Each of them changes one part and inherits the
  // rest from the turn before, so their order can't be changed without changing what is expected.
  const talk = startTalk('Accountant', books);
  // "How much did the truck bring in this month, how much did it spend": two questions with one
  // truck and one time between them. The second one names neither, so both must already be shared
  // within this message.
  await talk.says('T 105 DYL imeingiza ngapi mwezi huu, imetumia ngapi');
  // The pairs follow the talk. "Last month" keeps the truck, "and T 103 DQC?" keeps last month,
  // and "how was December for that truck" keeps the second truck, not the first. So the limits go
  // from the first truck with last month, to the second truck with last month, to the second truck
  // with December 2026.
  for (const [words, whose] of [
    ['mwezi uliopita', 'T 105 DYL · mwezi uliopita'],
    ['na T 103 DQC?', 'T 103 DQC · mwezi uliopita'],
    ['desemba ilikuwaje hiyo gari', 'T 103 DQC · December 2026'],
  ]) {
    // The list of the loop isn't declared `as const`, so its inner arrays have no fixed length for
    // the compiler and `words` may count as undefined. The fallback is only there for the types:
    // each pair has both of its texts.
    const { message } = await talk.says(words ?? '');
    // The income side. The colon right after the limits makes sure that nothing but this truck and
    // this month has chosen the rows, so a month that was left over from the turn before would be
    // noticed.
    expect(message).toContain(`Invoice — ${whose}: `);
    // The cost side, with exactly the same limits. The blank line before it shows that it is a
    // part of its own behind the first one, and thus that both halves of the question were
    // answered in one reply.
    expect(message).toContain(`\n\nGharama — ${whose}: `);
  }
});

// An order that was called off has still been spoken of. The firms and the account that it named
// can be meant afterwards by half a name, or by no name at all.
test('behind an order, its suppliers and its account are known by a part of their names', async () => {
  // Two orders are given in one talk, and both are cancelled before anything is asked. The
  // questions after each of them are about what that order had named.
  const talk = startTalk('Accountant', books);
  // Orders money to be moved from one supplier to another, both with their full names. Two names
  // are needed here, as the test then asks for each of them by its first word alone.
  await talk.says('hamisha 1,000,000 kutoka Morogoro Diesel Clinic kwenda Kibaha Tyre Centre');
  // "Cancel". It has to come before the question: the order would otherwise still wait for its
  // answer, and the books that all tests share must not be changed by it.
  await talk.says('ghairi');
  // "How much does ... have now?" with only the first word of the receiver's name. That word by
  // itself is a town as well. Right behind the order it has to be the supplier, and what is told
  // is his balance.
  expect((await talk.says('Kibaha sasa ina ngapi?')).message).toMatch(/^Salio la Kibaha Tyre Centre: /);
  // Two things are inherited from two different places: that a balance is wanted comes from the
  // question just before, and which firm is meant by the name of a town comes from the order
  // further up.
  expect((await talk.says('na Morogoro?')).message).toMatch(/^Salio la Morogoro Diesel Clinic: /);
  // The second order takes money out of one account. It names no supplier, so the question below
  // can only be about the account.
  await talk.says('toa 50,000 petty cash Tunduma');
  // Called off as well, for the same reason as the first one: nothing may be booked, and the next
  // message is to be read as a question and not as the answer to an order.
  await talk.says('ghairi');
  // "How much is there in the account" doesn't say which account. The name has to come from the
  // cancelled order, and it is enough that the reply has it; how the balance is worded is not
  // fixed here.
  expect((await talk.says('kwenye akaunti kuna ngapi')).message).toContain('Petty cash Tunduma');
});

// Limits are put on and taken off again in one long talk. What is hard is to take back only the
// limit that is meant, and to keep the others that were chosen before or beside it.
test('what has narrowed a question is taken back, and "before that" goes one further back', async () => {
  // One talk for all nine turns. Three subjects follow one another in it: the invoices of last
  // month, the debt of one customer, and the payments of another. Each new one begins with a
  // message that names enough to stand by itself.
  const talk = startTalk('CEO', books);
  // In the third turn, "go back to all of them, for each customer, in dollars" drops the company,
  // keeps last month and adds the currency. In the sixth, "all, and not only those in dollars"
  // drops the currency, but keeps the customer and that the invoices are unpaid. In the seventh, a
  // doubt changes nothing: the same list is told once more, behind the words that the records have
  // it so.
  for (const [words, told] of [
    ['invoice za mwezi uliopita', 'Invoice — mwezi uliopita: '],
    ['za QIM peke yake', 'Invoice — QIM TRANSPORT · mwezi uliopita: '],
    ['hapana rudi kwenye zote, nipe kwa kila mteja kwa dola', 'Invoice — USD · mwezi uliopita: '],
    ['invoice za Kopa Ridge hazijalipwa', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
    ['za dola tu', 'Invoice hazijalipwa — Kopa Ridge Mining · USD: '],
    ['nimebadili mawazo, nataka zote na si za dola tu', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
    ['sidhani kama hiyo ni sahihi, iangalie tena', 'Kwa rekodi ni hivi:\n\nInvoice hazijalipwa — Kopa Ridge Mining: '],
    ['Nyota Fertilisers walilipa lini mara ya mwisho', 'Malipo yaliyopokelewa — Nyota Fertilisers: '],
    ['which one came before that?', 'Malipo yaliyopokelewa — Nyota Fertilisers: '],
  ] as const) {
    // Compares only as much of the reply as the pair gives. The last two pairs have the same text,
    // as the heading for a customer's payments doesn't say which payment is told, so for the final
    // turn this check alone can't prove that it went one further back.
    expect((await talk.says(words)).message.slice(0, told.length)).toBe(told);
  }
  // Looks into the memory of the talk for what the heading doesn't show: after "which one came
  // before that?" the last answer is remembered with two lines. Any missing link on the way gives
  // undefined, and `toHaveLength` fails on that too, so the optional chaining hides nothing.
  expect(talk.session().conversationMemory.lastAsked?.shown?.lines).toHaveLength(2);
});

// Behind several short questions, "which of them" or "the total" is about everything the questions
// named, although the answer just before it had only the last one. In the first row the debts of
// two customers are asked one after the other, and the comparison has both in its heading, in the
// order in which they were spoken of. The last row does the same with two months, which then get a
// line each. The first value of a row is the talk, the second a part of the last reply.
test.each([
  [['deni la Nyota', 'na Ziwa Grain?', 'kati yao yupi anadaiwa zaidi'], 'Nyota Fertilisers · Ziwa Grain Millers, '],
  [
    ['gharama za safari ya sasa ya T 103 DQC', 'T 381 DZB nayo', 'ipi imetumia zaidi'],
    'Gharama za safari hii — T 103 DQC · T 381 DZB, ',
  ],
  [['diesel ya T 103 DQC', 'diesel ya T 381 DZB', 'nani kati yao ametumia zaidi'], ' — T 103 DQC · T 381 DZB, '],
  [['salio la Petty cash Dar', 'na Tunduma?', 'ipi ina nyingi'], 'Petty cash Dar es Salaam · Petty cash Tunduma, '],
  [['salio la Petty cash Dar', 'na Tunduma?', 'so total?'], 'Petty cash Dar es Salaam · Petty cash Tunduma: TZS '],
  [['mapato ya mwezi uliopita', 'na mwezi huu?', 'mwezi upi uliingiza zaidi'], 'Invoice:\n• mwezi uliopita: '],
])('which of them does more is asked of all that were spoken of: %s', async (said, told) => {
  // A fresh talk, because what is collected here reaches back over more than one message. Trucks
  // or accounts left over from another row would be counted among "them".
  const talk = startTalk('CEO', books);
  // All messages but the last, one after the other. They can't be sent side by side: each is read
  // against the talk as the one before has left it.
  for (const words of said.slice(0, -1)) await talk.says(words);
  // The last message is the one that is tested. `at(-1)` may be undefined for the compiler, hence
  // the fallback, though no row is empty. The expected part often starts in the middle of the
  // heading, at the dash or at the first name, so it is sought anywhere in the reply.
  expect((await talk.says(said.at(-1) ?? '')).message).toContain(told);
});

// The talks here differ in length, from one message to three, and only the last reply counts. They
// bring together what is corrected ("no, it is this number"), what is left out, what has to be
// filled in, such as whose statement is wanted, and what mustn't be done at all. A question back
// can be the right result: for a statement to "them" below a whole ranking, the reply asks whose
// it should be, as no single customer was meant.
test.each([
  [['gharama za Novemba kwa aina', 'posho je?', 'ukitoa dizeli jumla ni ngapi'], 'Gharama bila za Diesel — '],
  [['wateja wote na simu zao, excel', 'ambao hawana email ni nani?'], 'Wateja bila email: '],
  [['nitumie invoice za Safina kwa email', 'hapana ni HC-0364'], 'HC-0364'],
  [['stock order SO-0123', 'nani aliagiza, QIM au HARBO'], 'kampuni QIM TRANSPORT'],
  [['T 355 DNJ iko wapi', 'tairi yake ina shida gani?'], 'Ubovu ulioripotiwa — T 355 DNJ: 1'],
  // Of whom a statement is, goes without saying; what shall not be done asks for no record
  [['Pwani Clearing wanadaiwa ngapi', 'toa statement ya pdf niwapelekee'], '(all, Pwani Clearing & Forwarding)'],
  [
    ['Nyota wamebakiza ngapi', 'nitumie statement yao ya mwezi huu niwaforwadie'],
    'Nita-export invoice list (all, Nyota',
  ],
  // The largest "of all" is sought among those of whoever was spoken of.
  [['kopa ridge wanadaiwa sh ngapi', 'invoice kubwa kuliko zote ni ipi'], 'Kopa Ridge Mining, kubwa zaidi:'],
  // A bank's dollar account stays the only one that is meant, and of costs, what was paid is one sum.
  [['acc ya dola ya benki ya pwani ina ngapi', 'leo imeingia ngapi'], 'Benki ya Pwani · USD · leo: '],
  [['kilimo savings dollar account balance', 'what came in today'], 'Kilimo Savings Bank · USD · leo: '],
  [['gharama za gurudumu mwezi huu', 'how much of it have we paid'], '· imelipwa TZS '],
  [['dar to lubumbashi huwa inachukua siku ngapi', 'T 249 DGQ ilianza lini'], 'zilizoanza — T 249 DGQ: 2026-12-18'],
  [
    ['invoices this month for harbo carriers and qim', 'and what each one collected'],
    'Malipo yaliyopokelewa — HARBO CARRIERS · QIM TRANSPORT · mwezi huu: ',
  ],
  // The first of many is no "they": a statement never goes to him for that.
  [['madai ya karanga oil', 'ipi ya zamani zaidi', 'nipe pdf ya statement yao niwatumie'], '(all, Karanga Oils)'],
  [['wateja wanaodaiwa zaidi', 'send them the statement in pdf'], 'Statement ya nani? '],
  [['wateja wanaodaiwa zaidi', 'statement ya huyo mteja pdf', 'Karanga'], '(all, Karanga Oils)'],
  [['wateja wanaodaiwa zaidi', 'nipe statement ya huyo wa pili pdf'], '(all, Mlima Steel & Pipes)'],
  [['nani anadaiwa zaidi?', 'nipe statement yake pdf'], '(all, Kopa Ridge Mining)'],
  [['Kopa wanadaiwa ngapi', 'wamelipa chochote mwezi huu?', 'nipe statement yao pdf'], '(all, Kopa Ridge Mining)'],
  // A file holds what its words name, and all of it.
  [
    ['mishahara ya december', 'salary account ina hela ya kutosha?', 'nitumie list ya ambao hawajalipwa, excel'],
    'mstari kutoka Mishahara ambayo haijalipwa',
  ],
  [['who owes us the most', 'safari za mwezi huu', 'put all that in one pdf'], 'Invoice hazijalipwa, na '],
  // Those in the rows are meant, and nobody who stands beside them.
  [['bima zinazoisha mwezi ujao', 'tulilipia ngapi mara ya mwisho kwa hizo'], 'kwa bei za mara ya mwisho: TZS '],
  [['Stella Mwakalinga yuko wapi', 'na posho aliyolipwa mwezi huu'], 'Gharama za posho — Stella Mwakalinga · '],
  [['Kopa wanadaiwa ngapi', 'wateja wanadaiwa ngapi'], 'Invoice hazijalipwa: wateja '],
  // What goes on with somebody unknown is asked of nobody else.
  [['madai ya simba cement', 'ipi ya zamani zaidi'], 'Sijapata jibu la swali hilo'],
  // Whether something is in the books orders nothing.
  [
    ['Twiga wamelipa 2,450 dola leo ile ya ndola, ishaingia kwenye vitabu au niiweke'],
    'Malipo yaliyopokelewa — Twiga Tiles · 2,450 dola · leo: 1',
  ],
  [
    ['Baobab paid 2,100 usd today, is it in the books already or should I enter it?'],
    'Malipo yaliyopokelewa — Baobab Timber · 2,100 usd · leo: 1',
  ],
  [['lipa HC-0361 yote QIM collections', 'basi sigusi'], 'Malipo yameghairiwa.'],
  [['invoice ya Mlima Steel, nadhani ya tarehe nane hivi'], '-08'],
  // What is left of bills is what isn't paid, and a file holds just that.
  [
    ['hela ya bima ya magari ya mwezi huu tumelipa yote?', 'iliyobaki ni ya magari mangapi', 'nipe list'],
    '✓ 8 mstari kutoka Monthly expenses za bima, ambazo hazijalipwa',
  ],
  [['bima za mwezi huu zimelipwa zote?', 'zilizobaki ni ngapi'], 'ambazo hazijalipwa — mwezi huu: 8'],
  [['have we paid all the truck insurance this month?', 'how many are left'], 'ambazo hazijalipwa — mwezi huu: 8'],
  [['Gurudumu tunadaiwa ngapi', 'usilipe chochote'], 'Sawa: sijafanya kitu.'],
  [['Gurudumu tunadaiwa ngapi', 'lipa basi... hapana acha, tutalipa kesho'], 'Sawa: sijafanya kitu.'],
])('what is lacking, left out or put right is heard: %s', async (said, told) => {
  // This table is asked as the accountant, while the next one is asked as the CEO. A row that is
  // moved from one to the other changes its role with that, and not only its place.
  const talk = startTalk('Accountant', books);
  // For a row with one message the slice is empty and the loop does nothing, so that message is
  // the first and the last of its talk. That is how the rows work which ask whether a payment is
  // in the books already.
  for (const words of said.slice(0, -1)) await talk.says(words);
  // Several expected parts come from deep inside the reply, such as the brackets that tell the
  // filter of a file, or "-08" for an invoice that somebody recalls as being "of the eighth or
  // so". That is why the text isn't compared from its start. Such a part says nothing about the
  // words in front of it.
  expect((await talk.says(said.at(-1) ?? '')).message).toContain(told);
});

// Follow-ups in which one limit of the talk can't hold any longer while the others do. After "how
// much did customers pay us today", a question for what went out keeps the day but not the
// customers. Patterns are used because the reply has parts that aren't fixed. `[^·]*` allows one
// plate but no second limit behind it, so it also proves that a single truck was meant, while `.*`
// stays within one line.
test.each([
  // What can't hold of the same records is let go
  [['wateja wametulipa ngapi leo', 'na iliyotoka?'], /^Miamala iliyotoka — leo: /],
  [["which customers haven't paid anything this month?", 'who paid the most?'], /^Malipo .* — mwezi huu, kubwa/],
  [
    ['magari gani hayajafanya safari mwezi huu', 'lililofanya nyingi kuliko yote ni lipi'],
    /^Safari — mwezi huu, kubwa/,
  ],
  [['akaunti za dola zina ngapi', 'and the shillings, without the salary account'], /^Salio .* SALARY ACCOUNT · TZS: /],
  [['Twiga Tiles wanadaiwa dola ngapi', 'shilingi nazo wanadaiwa?'], /^Invoice hazijalipwa — Twiga Tiles · TZS: /],
  [
    ['unpaid invoices of Jengo for Kigali', 'give me everything they owe'],
    /^Invoice hazijalipwa — Jengo Cement Works: /,
  ],
  // What still holds is kept
  [
    ['wenye magari tumewalipa ngapi mwezi huu', 'kutoka akaunti zipi'],
    /^Miamala iliyotoka, ya wamiliki wa lori — mwezi/,
  ],
  [['truck gani zimetumia diesel nyingi mwezi huu', 'faida ya ya pili kwenye list'], /^Faida — T .* · mwezi huu: /],
  [['lori gani linashusha Mbeya', 'dereva ni nani na simu yake'], /^Lori — T [^·]*: dereva /],
  [
    ['magari yaliyopo Kasumbalesa', 'kuna lililobeba mzigo wa Twiga?'],
    /^Safari .* — Kasumbalesa · Twiga Tiles: lori T /,
  ],
  // What ended, ended on another day than what ends next month
  [['bima zinazoisha mwezi ujao', 'weka na ambazo zimeshaisha'], /pamoja na ambazo zimeshaisha: \d+\n• .* iliisha /],
  [
    ['Mlima Steel wanadaiwa ngapi', 'mwezi huu tumewabebea mizigo ya shilingi ngapi?'],
    /^Invoice — Mlima Steel & Pipes · /,
  ],
  [['diesel ya mwezi uliopita', 'magari gani yamekula hela nyingi mwezi huu'], /^Gharama — mwezi huu, kubwa zaidi:/],
  // Thanks end no talk
  [['Kopa wanadaiwa ngapi', 'sawa, asante sana', 'na Twiga?'], /^Invoice hazijalipwa — Twiga Tiles: /],
  [
    ['magari yanayoshusha Mbeya', 'nipe namba yake nimpigie, ana siku mbili hapo'],
    /^Safari zilizo wazi — T [^·]*: simu /,
  ],
  [
    ['invoice za Kopa hazijalipwa nipe excel', 'punguza, weka za mwezi uliopita tu'],
    /\(unpaid, Kopa .*, mwezi uliopita\)/,
  ],
  [['invoice za Kopa za mwezi huu excel', 'oh na za mwezi uliopita uziweke humo'], /\(all, Kopa .* – mwezi huu\)/],
  // Of a truck that is still spoken of: its own papers, and its load behind a question that nobody here can answer
  [['LATRA ya T 103 DQC imeisha?', 'ana hati nyingine iliyoisha?'], /^Hati zilizoisha — T 103 DQC: /],
  [
    ['LATRA ya T 103 DQC imeisha?', 'mbona yuko Tunduma sasa! nani alimruhusu kutoka', 'anabeba mzigo wa nani?'],
    /^Safari zilizo wazi — T 103 DQC: mteja /,
  ],
  [['Godfrey Haule anafanya kazi gani', 'na Halima?'], /^Wafanyakazi — Halima Omari: /],
  [['salio la benki', 'usihesabu ile ya mishahara'], /^Salio la benki — bila SALARY ACCOUNT: /],
  [['supplier gani ana pesa yetu nyingi', 'na mwenye kidogo kabisa?'], /^Salio la suppliers, ndogo zaidi:/],
  // Which two of five, nobody knows
  [['magari yaliyopo Kasumbalesa', 'tangu lini hao wawili'], /^Sijapata jibu /],
  [['bank charges za mwezi huu', 'zote hizo ni za siku moja?'], /^Sijapata jibu /],
  [['diesel ya kwenda Lubumbashi', 'Lusaka?', 'gharama kwa trip, ipi ghali kati ya hizo mbili'], /^Sijapata jibu /],
])('a follow-up keeps of the talk what still holds beside its own words: %s', async (said, told) => {
  // Created for the row alone, and asked as the CEO. A limit that wrongly survived from another
  // row would otherwise look just like the mistakes that this table is meant to find.
  const talk = startTalk('CEO', books);
  // Plays the way to the last message without judging it. In the row with thanks in the middle,
  // this is where they are said: they have to leave the talk as it was, so that the message after
  // them still finds the debt to go on with.
  for (const words of said.slice(0, -1)) await talk.says(words);
  // Most patterns begin with `^` and so fix how the reply opens. Those without it look for
  // something further in: the brackets with the filter of a file, or a line below the heading. The
  // patterns that stop at "Sijapata jibu" want no answer, for instance where "those two" are
  // sought among more than two.
  expect((await talk.says(said.at(-1) ?? '')).message).toMatch(told);
});

// No talk comes before these: what is lacking in one part of a message has to be taken from
// another part of the same message. In the first row two questions about one town are followed by
// "and those of ... too", and both are expected for both towns, which makes four headings. The
// second value is a list, since one message gets several answers.
test.each([
  // What only names another one behind a question asks all of it once more
  [
    'safari za Kigali mwezi huu ni ngapi na zimeingiza kiasi gani? Za Bujumbura pia',
    [
      'Safari — Kigali · mwezi huu: ',
      'Invoice — Kigali · ',
      'Safari — Bujumbura · mwezi huu: ',
      'Invoice — Bujumbura · ',
    ],
  ],
  // Whoever was named before the time is meant by both parts
  [
    'Ulinzi Escort ni ghali. Mwezi huu wametumia ngapi na salio letu kwao likoje?',
    ['Gharama — Ulinzi Escort Services · mwezi huu: ', 'Salio la Ulinzi Escort Services: '],
  ],
  [
    'Mariam Shayo amepiga. Desemba tumemlipa ngapi na magari yake yako wapi?',
    ['Maombi ya malipo — Mariam Shayo · December 2026: ', 'Lori — Mariam Shayo: '],
  ],
  // Two towns are both where the trips went
  ['tulipeleka safari ngapi Lubumbashi na Lusaka mwezi huu', ['Safari — Lubumbashi · Lusaka · mwezi huu: ']],
  // No file was asked for
  ['Nipe picha ya Twiga Tiles yote: wanadaiwa ngapi, magari yao yako wapi', ['Invoice hazijalipwa — Twiga Tiles: ']],
])('all parts of a message are about whom and what it names: %s', async (said, told) => {
  // A single message to an empty memory. Whatever the parts of the reply have in common, such as
  // the customer or the month, was therefore taken from this message and not from an earlier one.
  const { message } = await startTalk('CEO', books).says(said);
  // Each heading is sought by itself, so neither their order nor what stands between them matters.
  // A part that was answered for the wrong person or without its time fails at its own heading,
  // and the output names just that one.
  for (const part of told) expect(message).toContain(part);
});

// The user adds up two answers himself and wants to hear whether he is right. The sum must be
// checked against the figures that were told, and not be read as a new question for a total.
test('whoever says how many that makes hears whether it is so', async () => {
  // The two counts and the sum belong to one talk. The sum has no meaning without the two answers
  // above it.
  const talk = startTalk('CEO', books);
  // Filled from the replies and not written down as constants, so the test follows the books: it
  // stays right when other trucks are on the road.
  const counts: number[] = [];
  // Asks for the trucks of one company on the road, and then for those of another with one word.
  // The second count is only comparable with the first if that word keeps the question as it was.
  for (const words of ['gari za QIM ziko ngapi barabarani', 'carriers?']) {
    // Takes the first number that stands between ": " and a space, which is the count behind the
    // heading. A reply without such a number gives no match, `Number(undefined)` is NaN, and the
    // comparison at the end then fails instead of passing with a made-up figure.
    counts.push(Number(/: (\d+) /.exec((await talk.says(words)).message)?.[1]));
  }
  // The zeros satisfy the compiler, which can't know that the loop has put in two counts. They
  // don't cover up an unreadable reply: a default steps in for undefined, and NaN is kept.
  const [first = 0, second = 0] = counts;
  // With counts of 12 and 7, say, the message would be "jumla 19 eeh", "19 in total, right?", and
  // the reply "Ndiyo: 12 + 7 = 19." The whole reply is compared, so it has to name both counts in
  // the order in which they were told, and add nothing else.
  expect((await talk.says(`jumla ${first + second} eeh`)).message).toBe(
    `Ndiyo: ${first} + ${second} = ${first + second}.`,
  );
});

// One long talk that changes its subject many times, as people do. It shows that lists, files,
// names and pairs of things are remembered next to each other, and that the right one is found
// when a later message points at it.
test('a question goes on with those before it, and with what was left of them', async () => {
  // Everything is said in this one talk, so a turn that fails may have its cause several turns
  // earlier. A new turn put in between changes what those after it refer to.
  const talk = startTalk('CEO', books);
  // Some turns only make sense with the figures before them. 8 trips go to Lubumbashi, 1 has
  // arrived, so "the others" are the 7 that haven't. "And ...?" with a name that two fuel stations
  // share brings in both, so together with the two before them "these four" adds up. "The first
  // one" is the first of the last two trucks. A file in between, asked for with just "pdf", leaves
  // its list standing for the question after it.
  for (const [words, told] of [
    ['tuna wateja wangapi jumla', 'Wateja: '],
    ['na magari?', 'Lori: '],
    ['invoices over 30 days unpaid', 'Invoice hazijalipwa — zaidi ya siku 30: '],
    ['pdf', '✓ '],
    ['customer gani ana nyingi humo', 'Invoice hazijalipwa — zaidi ya siku 30, kubwa zaidi:\n• Kopa Ridge'],
    ['safari za kwenda Lubumbashi', 'Safari zilizo wazi — Lubumbashi: 8 '],
    ['ngapi zimefika', 'Safari zilizo wazi, zilizofika — Lubumbashi: 1 '],
    ['nyingine ziko wapi', 'Safari zilizo wazi, bila zilizofika — Lubumbashi: 7 '],
    ['mafuta ya mwezi huu', 'Gharama za Diesel — mwezi huu: '],
    ['mwezi uliopita?', 'Gharama za Diesel — mwezi uliopita: '],
    ['tofauti', 'Gharama za Diesel:\n• mwezi '],
    ['deni la Twiga Tiles', 'Invoice hazijalipwa — Twiga Tiles: '],
    ['na la Mlima Steel?', 'Invoice hazijalipwa — Mlima Steel & Pipes: '],
    [
      'kati yao nani alilipa mwezi uliopita',
      'Malipo yaliyopokelewa — Twiga Tiles · Mlima Steel & Pipes · mwezi uliopita: ',
    ],
    ['wote wawili kwa pamoja wanadaiwa ngapi', 'Invoice hazijalipwa — Twiga Tiles · Mlima Steel & Pipes: '],
    ['gharama za safari ya sasa ya T 103 DQC', 'Gharama za safari hii — T 103 DQC: '],
    ['invoice yake ishatoka?', 'Invoice za safari hii — T 103 DQC: '],
    ['kwenye safari hiyo diesel ilikuwa ngapi', 'Gharama za Diesel, za safari hii — T 103 DQC: '],
    ['top 5 wadaiwa wetu kwa dola', 'Invoice hazijalipwa — USD, kubwa zaidi:'],
    ['kwa shilingi sasa', 'Invoice hazijalipwa — TZS, kubwa zaidi:'],
    ['gari zenye mzigo wa Twiga Tiles', 'Safari zilizo wazi — Twiga Tiles: '],
    ['T 810 DVD iko wapi', 'Lori T 810 DVD'],
    ['na zile nyingine mbili?', 'Safari zilizo wazi — Twiga Tiles · T '],
    ['salio la Nuru Petroleum Tunduma', 'Salio la Nuru Petroleum Tunduma: '],
    ['Isaka?', 'Salio la Nuru Petroleum Isaka: '],
    ['na Mkuki?', 'Salio la Mkuki Energies Chalinze · Mkuki Energies Makambako: '],
    ['hawa wanne jumla ngapi', 'Salio la Nuru Petroleum Tunduma · Nuru Petroleum Isaka · Mkuki Energies '],
    ['T 103 DQC na T 810 DVD ziko wapi', 'Lori T 103 DQC'],
    ['zimetumia mafuta kiasi gani mwezi huu', 'Gharama za Diesel — T 103 DQC · T 810 DVD · mwezi huu: '],
    ['T 504 DWS iko wapi', 'Lori T 504 DWS'],
    ['na T 103 DQC?', 'Lori T 103 DQC'],
    ['la kwanza lilikuwa na safari ya Kigali?', 'Safari — Kigali · T 504 DWS: '],
    ['deni la Kopa na T 810 DVD iko wapi?', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
    ['invoice zao zilizolipwa', 'Invoice zilizolipwa — Kopa Ridge Mining: '],
    ['deni la Twiga Tiles', 'Invoice hazijalipwa — Twiga Tiles: '],
    ['weka kwenye excel, invoice kwa invoice', '✓ 7 mstari kutoka Invoice hazijalipwa — Twiga Tiles '],
  ] as const) {
    // The loop waits for each reply before it goes on, and stops at the first that differs. The
    // turns after it aren't tried any more, which is as well: they would be read against an answer
    // that is already wrong.
    expect((await talk.says(words)).message.slice(0, told.length)).toBe(told);
  }
});

// Each row is a talk of two to four turns, and each turn has its own expected start. Unlike in the
// tables above, the way to the end is checked as well, so a row shows where a talk went astray.
// `as const` gives the pairs a fixed length, which is why their texts need no fallback below. In
// the last row 8 trips go to a town and 4 of them are at the border; "how many have arrived" is
// asked of the 8 again, finds one, and "the others" are 7.
test.each([
  [
    ['safari ngapi zilianza mwezi uliopita', 'Safari zilizoanza — mwezi uliopita: '],
    ['kwenda Lubumbashi?', 'Safari zilizoanza — Lubumbashi · mwezi uliopita: '],
    ['kwenda na kurudi?', 'Safari zilizoanza — Lubumbashi · mwezi uliopita: '],
  ],
  [
    ['Fuel float ina ngapi?', 'Salio la benki — Fuel float: '],
    ['na ile iliyofungwa ya Arusha, ina kitu?', 'Salio la benki — HARBO CARRIERS (closed): '],
  ],
  [
    ['mafuta mwezi huu ni ngapi', 'Gharama za Diesel — mwezi huu: '],
    ['mwezi uliopita?', 'Gharama za Diesel — mwezi uliopita: '],
    ['mbona yamepanda, ni lita au bei?', 'Gharama za Diesel:\n• mwezi uliopita: '],
  ],
  [
    ['kwa nini gharama za mwezi huu zimepanda ukilinganisha na mwezi uliopita?', 'Gharama:\n• mwezi uliopita: '],
    ['posho ilikuwa ngapi', 'Gharama za posho:\n• mwezi uliopita: '],
  ],
  [
    ['diesel ya mwisho ya T 355 DNJ ilikuwa lita ngapi', 'Gharama za Diesel — T 355 DNJ: lita '],
    ['kwa nani hiyo', 'Gharama za Diesel — T 355 DNJ: '],
  ],
  [
    ['deni la wateja ni kiasi gani, na mafuta ya mwezi huu tumetumia ngapi?', 'Invoice hazijalipwa: '],
    ['hapo kwenye madeni, nani mbaya zaidi', 'Invoice hazijalipwa, kubwa zaidi:'],
    ['in shillings or dollars is that?', 'Kwa rekodi ni hivi:\n\nInvoice hazijalipwa, kubwa zaidi:'],
  ],
  [
    ['T 103 DQC iko wapi?', 'Lori T 103 DQC'],
    ['mafuta alipewa lita ngapi', 'Gharama za Diesel, za safari hii — T 103 DQC: '],
  ],
  [
    ['order za Gurudumu ambazo hazijalipwa', 'Order hazijalipwa — Gurudumu Tyres: '],
    ['jumla kuu ya stoo tunadaiwa ngapi', 'Unpaid orders by registration name'],
  ],
  [
    ['HC-0368 imelipwa?', 'Invoice HC-0368'],
    ['na hizo zingine zao?', 'Invoice — Jengo Cement Works · bila HC-0368: '],
  ],
  [
    ['salio letu Gurudumu ni kiasi gani', 'Salio la Gurudumu Tyres: '],
    ['kwa hiyo nani anamdai nani?', 'Tunadaiwa na Gurudumu Tyres:'],
  ],
  // "Them" are all whose debts or costs were asked for, and below one truck, any is sought among all.
  [
    ['Ziwa na Nyota wanadaiwa ngapi', 'Invoice hazijalipwa — Ziwa Grain Millers · Nyota Fertilisers: '],
    ['Safina je?', 'Invoice hazijalipwa — Safina Cold Foods: '],
    [
      'kati yao nani ana deni kubwa la shilingi',
      'Invoice hazijalipwa — Ziwa Grain Millers · Nyota Fertilisers · Safina Cold Foods · TZS, kubwa zaidi:',
    ],
  ],
  [
    ['trip 1108 iko wapi', 'Safari — 1108: '],
    ['na ilifika Lubumbashi lini', 'Safari — 1108: '],
    ['kuna yoyote imekwama?', 'Safari zilizo wazi, zilizokaa mahali pamoja siku 2 au zaidi: '],
  ],
  [
    ['trip 1055 iko wapi', 'Safari — 1055: '],
    ['mzigo wa nani na ulipakiwa lini dar', 'Safari — 1055: '],
  ],
  [
    ['magari yaliyo Kasumbalesa', 'Safari zilizo wazi — Kasumbalesa: '],
    ['la Twiga dereva wake nani', 'Lori — T 810 DVD: dereva '],
    ['yamekaa siku ngapi hapo', 'Safari zilizo wazi — Kasumbalesa: '],
  ],
  // Of two with one name, their trucks were offered; of an order that books nothing, the goods are still spoken of.
  [
    ['trucks of Kassim Kessy', '"Kassim Kessy" ni yupi?'],
    ['hiyo ya Ndola mzigo ushashuka?', 'Safari zilizo wazi — Ndola · T 945 DUC · T 176 DWE · T 744 DBK: 1 '],
  ],
  [
    ['gari za Mariam Shayo', 'Lori — Mariam Shayo: '],
    ['tunadaiwa ngapi na Morogoro kwa hizo gari?', 'Gharama ambazo hazijalipwa — Morogoro Diesel Clinic · lori '],
  ],
  [
    ['vibali vinavyoisha Januari', 'Hati — January 2027: '],
    ['leave out insurance, Bima Salama handles those', 'Hati bila za bima — January 2027: '],
  ],
  [
    ['nilipie diesel ya T 221 DVF', 'Sijalipa kitu. Ni deni lipi?'],
    ['ilikuwa shilingi ngapi', 'Gharama za Diesel — T 221 DVF: '],
  ],
  [
    ['mwezi huu tumetumia ngapi kwenye border', 'Gharama za mpakani — mwezi huu: '],
    ['wakala gani anatudai zaidi', 'Gharama za mpakani, ambazo hazijalipwa, kubwa zaidi:'],
  ],
  [
    ['who owes us the most', 'Invoice hazijalipwa, kubwa zaidi:\n• Kopa Ridge Mining'],
    ['and after them?', 'Invoice hazijalipwa, kubwa zaidi (ya 2):\n• Mlima Steel & Pipes'],
    ['hao wa pili mtu wao wa kuongea naye ni nani', 'Mlima Steel & Pipes:'],
  ],
  // What a figure holds, its own lines say; who handles a paper, nobody has written down.
  [
    ['faida ya mwezi huu', 'Faida — mwezi huu: '],
    ['hiyo ni pamoja na mishahara?', 'Hapana. Mishahara na order hazimo.'],
    ['does it include monthly expenses?', 'Ndiyo. Monthly expenses: TZS '],
  ],
  [
    ['Matumizi ya Novemba', 'Gharama — November '],
    ['hiyo ni pamoja na mishahara?', 'Sijapata jibu la swali hilo'],
  ],
  [
    ['gari T 504 DWS ina comesa?', 'Hati za COMESA — T 504 DWS: '],
    ['nani anashughulikia hizi', 'Sijapata jibu la swali hilo'],
  ],
  // Each word speaks of its own kind: firms owe, trucks lack a driver, and others are as the first one was.
  [
    ['gari la Twiga la Ndola limefika?', 'Safari zilizo wazi, zilizofika — Twiga Tiles · Ndola: '],
    ['lini liliondoka Dar?', 'Safari zilizo wazi — T 402 DAB: '],
    ['na lile lingine la Lubumbashi je', 'Safari zilizo wazi — Twiga Tiles · Lubumbashi · bila T 402 DAB: 1 '],
    ['T 810 DVD iko wapi', 'Lori T 810 DVD'],
    ['na wanatudai au tunawadai?', 'Invoice hazijalipwa — Twiga Tiles: '],
  ],
  [
    ['who repaired T 575 DRU this month', 'Gharama za matengenezo — T 575 DRU · mwezi huu: '],
    ['how much do we owe them altogether?', 'Tunadaiwa na Morogoro Diesel Clinic:'],
  ],
  [
    ['Which trucks are in Ndola?', 'Safari zilizo wazi — Ndola: 4 '],
    ['the Karanga ones, since when?', 'Safari zilizo wazi — Ndola · Karanga Oils: '],
  ],
  [
    ['Which trucks are at Kasumbalesa?', 'Safari zilizo wazi — Kasumbalesa: 5 '],
    ['the third one', 'Safari zilizo wazi — Kasumbalesa (ya 3):'],
    ['who drives it', 'Lori — T 202 DMW: dereva '],
  ],
  [
    ['where is T 928 DVC', 'Lori T 928 DVC'],
    ['what does that customer owe us', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
    ['and where are their Ndola trucks', 'Safari zilizo wazi — Kopa Ridge Mining · Ndola: '],
  ],
  [
    ['T 928 DVC iko wapi', 'Lori T 928 DVC'],
    ['mteja wake anadaiwa ngapi', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
    ['nipe namba ya dereva', 'Lori — T 928 DVC: simu '],
  ],
  [
    ['gharama za T 636 DEX mwezi huu', 'Gharama — T 636 DEX · mwezi huu: '],
    ['na ameingiza kiasi gani', 'Invoice — T 636 DEX · mwezi huu: '],
  ],
  [
    ['gari gani la QIM lina thamani ndogo kabisa na halijatumika', 'Sijapata jibu '],
    ['thamani yake?', 'Sijapata jibu '],
  ],
  [
    ['dereva wa T 103 DQC ni nani', 'Lori — T 103 DQC: '],
    ['na hizi zisizo na dereva ni zipi', 'Lori bila dereva: '],
  ],
  [
    ['what was the 18 million that left today for?', 'Miamala — 18 million · leo: '],
    ['and last week?', 'Miamala iliyotoka — Truck owners · wiki iliyopita: '],
  ],
  [
    ['order ambazo hazijalipwa', 'Unpaid orders'],
    ['za Gurudumu na Kibaha', 'Order hazijalipwa — Gurudumu Tyres · Kibaha Tyre Centre: '],
    ['jumla ya hao wawili', 'Order hazijalipwa — Gurudumu Tyres · Kibaha Tyre Centre: '],
  ],
  [
    ['safari mpya zilizoanza jana', 'Safari zilizoanza — jana: 5 '],
    ['zote zimeshapakia?', 'Safari zilizoanza — jana: zilizopakia 1 kati ya 5'],
    ['ya Kigali mbili hizo ni za mteja mmoja?', 'Safari zilizoanza — Kigali · jana: 2 '],
  ],
  [
    ['malipo ya Kopa Ridge mwezi huu', 'Malipo yaliyopokelewa — Kopa Ridge Mining · mwezi huu: '],
    ['and what remains open', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
  ],
  // What is pointed at is a row of the list above, or of the one from which that was chosen.
  [
    ['invoice za Safina za November ambazo hazijalipwa', 'Invoice hazijalipwa — Safina Cold Foods · November 2026: 2 '],
    ['Hiyo ya shilingi ni ya gari gani?', 'Invoice hazijalipwa — Safina Cold Foods · TZS · November 2026: '],
    ['na ya dola ilikuwa ya route gani?', 'Invoice hazijalipwa — Safina Cold Foods · USD · November 2026: '],
    ['mwandalie statement PDF nimpe aondoke nayo', 'Exported '],
  ],
  [
    ['diesel ya jana', 'Gharama za Diesel — jana: 5 '],
    ['ile ya T 403 DGH ilinunuliwa wapi?', 'Gharama za Diesel — T 403 DGH · jana: 1 '],
    ['hizo za Isaka zimelipwa?', 'Gharama za Diesel — Nuru Petroleum Isaka · jana: 1 '],
  ],
  [
    ['Which trucks are at the border?', 'Safari zilizo wazi, mpakani: '],
    ['only the ones at Kabanga', 'Safari zilizo wazi, mpakani — Kabanga: 2 '],
    ['yupi amekaa muda mrefu zaidi hapo?', 'Safari zilizo wazi, mpakani — Kabanga, ya zamani zaidi:'],
  ],
  [
    ['QT-0381 imebaki ngapi', 'Invoice QT-0381 '],
    ['QT-0377?', 'Invoice QT-0377 '],
    ['jumla yao', 'Invoice — QT-0381 · QT-0377: 2 '],
  ],
  [
    ['invoice ya T 379 DMG ya kwenda Mwanza imeshatengenezwa?', 'Invoice — Mwanza · T 379 DMG: '],
    ['namba yake?', 'Invoice — Mwanza · HL-0382: '],
    ['nitumie pdf yake', 'Sawa — nimefungua Invoices.\nTafuta: HL-0382\n'],
  ],
  [
    ['invoice ya T 876 DPT ya Ndola ni bei gani?', 'Invoice — Ndola · T 876 DPT: '],
    ['na safari yenyewe tumetumia ngapi mpaka sasa', 'Gharama za safari hii — T 876 DPT '],
  ],
  // One of whom nobody has told anything is none of all.
  [
    ['Mke wa Rashid Kessy anauliza mumewe atarudi lini maana simu haipatikani', 'Sijapata jibu '],
    ['Anarudi Dar au anaenda?', 'Sijapata jibu '],
  ],
  [
    ['bima zinazoisha Januari', 'Hati za bima — January 2027: '],
    ['hiyo ya tarehe 7 ni ya gari gani?', 'Hati za bima — 2027-01-07: '],
  ],
  // What is corrected, and what points, is still about whoever was spoken of.
  [
    ['Gurudumu tunawadai au wanatudai?', 'Tunadaiwa na Gurudumu Tyres:'],
    ['sio balance, namaanisha oda za stoo ambazo hatujalipa', 'Order hazijalipwa — Gurudumu Tyres: '],
  ],
  [
    ['Fundi Truck Spares tumewalipa kiasi gani?', 'Miamala iliyotoka — Fundi Truck Spares '],
    ['yaani diesel ya Novemba, sio malipo', 'Gharama za Diesel — Fundi Truck Spares · November 2026: hakuna'],
  ],
  [
    ['Deni la Twiga', 'Invoice hazijalipwa — Twiga Tiles: '],
    ['hapana, nilitaka madeni ya wateja wote', 'Invoice hazijalipwa: '],
  ],
  [
    ['Faida ya T 504 DWS mwezi uliopita', 'Faida — T 504 DWS · mwezi uliopita: '],
    ['gharama kubwa hapo ilikuwa nini', 'Gharama — T 504 DWS · mwezi uliopita, kubwa zaidi:'],
  ],
  [
    ['gharama za trip 1113', 'Gharama — 1113: '],
    ['na safari yake iliyopita, ile ya Mwanza?', 'Safari iliyopita — Mwanza · T 105 DYL: '],
  ],
  [
    ['SO-0122 ni ya nini', 'Order — SO-0122: '],
    ['kampuni ipi iliagiza', 'Order — SO-0122: '],
  ],
  [
    ['how many trips this month', 'Safari — mwezi huu: '],
    ['which route is busiest', 'Safari — mwezi huu, kubwa zaidi:'],
  ],
  [
    ['unpaid invoices of HARBO LOGISTICS, HARBO CARRIERS and QIM per company', 'Invoice hazijalipwa — '],
    ['which one is the worst', 'Invoice hazijalipwa — HARBO LOGISTICS · HARBO CARRIERS · QIM TRANSPORT, kubwa zaidi:'],
  ],
  [
    ['tairi ngapi zipo stoo', 'Stock ya matairi: '],
    ['zile za 315 tu', 'Stock ya matairi — Tyre 315/80 R22.5: '],
  ],
  [
    ['orodha ya madereva na namba zao', 'Madereva: '],
    ['wa QIM tu', 'Madereva — QIM TRANSPORT: '],
  ],
  [
    ['salio la petty cash Dar', 'Salio la benki — Petty cash Dar es Salaam: '],
    ['na la Tunduma', 'Salio la benki — Petty cash Tunduma: '],
    ['nipe zote mbili kwa excel', '✓ 1 mstari kutoka Salio la benki — Petty cash Dar es Salaam, na 1 mstari kutoka '],
  ],
  [
    ['magari gani hayana dereva', 'Lori bila dereva: 4'],
    ['namba za wamiliki pia', 'Lori — T 676 DLG · '],
  ],
  [
    ['HC-0375 ni ya mteja gani', 'Invoice HC-0375 '],
    ['na gari imefika wapi na huo mzigo', 'Safari — HC-0375: lori T 103 DNG · '],
  ],
  [
    ['Nipe expenses zote za jana', 'Gharama — jana: '],
    ['ondoa mafuta', 'Gharama bila za Diesel — jana: '],
    ['zinabaki sh ngapi', 'Gharama bila za Diesel — jana: '],
  ],
  [
    ['SO-0118 tulilipa?', 'Order — SO-0118: '],
    ['supplier ana namba gani', 'Suppliers — Gurudumu Tyres: simu '],
  ],
  [
    ['faida ya Novemba', 'Faida — November 2026: '],
    ['gharama kubwa hapo ilikuwa nini', 'Gharama — November 2026, kubwa zaidi:'],
  ],
  [
    ['Salio la petty cash Dar', 'Salio la benki — Petty cash Dar es Salaam: '],
    ['hapana, matumizi ya jana', 'Miamala iliyotoka — Petty cash Dar es Salaam · jana'],
  ],
  [
    ['invoice za Kopa za Desemba', 'Invoice — Kopa Ridge Mining · December 2026: '],
    ['sio za Desemba, Novemba', 'Invoice — Kopa Ridge Mining · November 2026: '],
  ],
  [
    ['deni la Kopa', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
    ['is there a truck at Ndola', 'Safari zilizo wazi — Ndola: 4 '],
  ],
  // What is passed on in between is about the same list, and leaves it standing.
  [
    ['Magari gani yapo Ndola?', 'Safari zilizo wazi — Ndola: 4 '],
    ['kwa nini hayarudi?', ''],
    ['Lubumbashi je?', 'Safari zilizo wazi — Lubumbashi: 2 '],
  ],
  [
    ['Gharama za mafuta Novemba?', 'Gharama za Diesel — November 2026: '],
    ['border?', 'Gharama za mpakani — November 2026: '],
    ['posho?', 'Gharama za posho — November 2026: '],
  ],
  [
    ['how much did we invoice in November and December?', 'Invoice:'],
    ['and costs?', 'Gharama:\n• November 2026: '],
  ],
  [
    ['Gari gani hazina dereva?', 'Lori bila dereva: '],
    ['na trela?', 'Lori bila trailer: '],
  ],
  [
    ['safari za Kopa mwezi huu', 'Safari — Kopa Ridge Mining · mwezi huu: '],
    ['Lusaka?', 'Safari — Kopa Ridge Mining · Lusaka · mwezi huu: '],
    ['Ndola je', 'Safari — Kopa Ridge Mining · Ndola · mwezi huu: '],
  ],
  [
    ['wateja wanaodaiwa zaidi ya milioni 100', 'Invoice hazijalipwa — kila mteja zaidi ya TZS 100,000,000: '],
    ['milioni 50?', 'Invoice hazijalipwa — kila mteja zaidi ya TZS 50,000,000: '],
    ['na Baobab?', 'Invoice hazijalipwa — Baobab Timber: '],
  ],
  [
    ['tumelipa kiasi gani Rusumo Border Services mwezi huu', 'Miamala iliyotoka — Rusumo Border Services '],
    ['na wa Tunduma?', 'Miamala iliyotoka — Mpaka Clearing Agents '],
  ],
  [
    ['invoice ya mwisho ya Mlima', 'Invoice — Mlima Steel & Pipes: 1 '],
    ['za Nyota zote nipe', 'Invoice — Nyota Fertilisers: 16 '],
  ],
  [
    ['tumelipa bima kiasi gani mwaka huu', 'Monthly expenses za bima — mwaka huu: '],
    ['escort', 'Gharama za escort — mwaka huu: '],
  ],
  [
    [
      'makusanyo ya Kopa kwenye HARBO operations',
      'Malipo yaliyopokelewa — Kopa Ridge Mining · HARBO LOGISTICS operations: ',
    ],
    ['QIM collections', 'Malipo yaliyopokelewa — Kopa Ridge Mining · QIM TRANSPORT collections: '],
  ],
  [
    ['magari ya Esther Swai', 'Lori — Esther Swai: '],
    ['Salum Macha', 'Lori — Salum Macha: '],
  ],
  // Nobody here knows why, and neither why somebody else.
  [
    ['order gani hazijafika?', 'Sijapata jibu la swali hilo'],
    ['za Gurudumu', 'Sijapata jibu la swali hilo'],
  ],
  [
    ['nani anatudai zaidi kati ya vituo vya mafuta?', 'Gharama za Diesel, ambazo hazijalipwa, kubwa zaidi:'],
    ['jumla vyote vinne?', 'Gharama za Diesel, ambazo hazijalipwa: '],
    [
      'na salio letu kwao ni ngapi',
      'Salio la Nuru Petroleum Isaka · Nuru Petroleum Tunduma · Mkuki Energies Makambako · ',
    ],
    ['isipokuwa Makambako?', 'Salio la Nuru Petroleum Isaka · Nuru Petroleum Tunduma · Mkuki Energies Chalinze: '],
  ],
  [
    ['Kopa wanadaiwa ngapi', 'Invoice hazijalipwa — Kopa Ridge Mining: '],
    ['Twiga', 'Invoice hazijalipwa — Twiga Tiles: '],
    ['jumla yao ni kiasi gani', 'Invoice hazijalipwa — Kopa Ridge Mining · Twiga Tiles: '],
  ],
  // One request or invoice tells of itself.
  [
    ['invoice ya trip 1267', 'Invoice'],
    ['wamelipa?', 'Invoice — HL-0376: '],
  ],
  [
    ['Maombi ya diesel ya Jackson Mbilinyi', 'Maombi ya diesel — Jackson Mbilinyi: '],
    ['sababu yake ni nini', 'Maombi ya diesel — Jackson Mbilinyi: '],
  ],
  [
    ['matumizi ya magari mwezi huu', 'Gharama'],
    ['kwenye nini zaidi', 'Gharama — mwezi huu, kubwa zaidi:\n• Diesel'],
  ],
  // Who chooses, or names another day, trip or number, goes on with all else.
  [
    ['trucks at Ndola', 'Safari zilizo wazi — Ndola: 4 '],
    ['yapi mpaka sasa hayajashusha mzigo', 'Safari zilizo wazi, ambazo hazijashusha — Ndola: 3 '],
  ],
  [
    ['T 103 DQC imebeba mzigo wa nani', 'Safari zilizo wazi — T 103 DQC: mteja '],
    ['alipewa posho kiasi gani', 'Gharama za posho — 1051-1: 1 '],
  ],
  [
    ['trip 1051 imefika wapi', 'Safari — 1051: '],
    ['samahani, nilimaanisha 1055', 'Safari — 1055: '],
  ],
  [
    ['T 103 DQC iko wapi', 'Lori T 103 DQC'],
    ['invoice ya safari iliyopita ilikuwa na balance gani', 'Invoice hazijalipwa, za safari iliyopita — T 103 DQC: 2 '],
  ],
  [
    ['maombi ya mafuta yanayosubiri approval', 'Maombi ya diesel ambayo hayajaidhinishwa: 3'],
    ['Thomas anaomba lita ngapi', 'Maombi ya diesel ambayo hayajaidhinishwa — Thomas Kapinga: '],
    ['and the approved ones?', 'Maombi ya diesel yaliyoidhinishwa: 2'],
  ],
  [
    ['safari za Kopa mwezi huu', 'Safari — Kopa Ridge Mining · mwezi huu: '],
    ['last month?', 'Safari — Kopa Ridge Mining · mwezi uliopita: '],
    ['list this months ones with the driver', 'Safari — Kopa Ridge Mining · mwezi huu: '],
  ],
  [
    ['who paid 4600 dollars today', 'Malipo yaliyopokelewa — 4600 dollars · leo: '],
    ['ililipa invoice ipi', 'Malipo yaliyopokelewa — 4600 dollars · leo: invoice '],
  ],
  [
    ['T 793 DJN mara ya mwisho ilienda wapi', 'Safari — T 793 DJN: '],
    ['imepaki tangu hapo?', 'Lori zisizo na safari — T 793 DJN: bila safari tangu '],
  ],
  // Another month has rows of its own.
  [
    ['trips zilizoisha mwezi huu bila invoice', 'Going/return bila invoice za safari zilizofungwa — mwezi huu: '],
    ['na za november pia', 'Going/return bila invoice za safari zilizofungwa — November 2026: '],
  ],
  [
    ['trip 1203 imetumia sh ngapi na tunamdai mteja kiasi gani', 'Gharama — 1203: '],
    ['faida inabaki ngapi', 'Faida — 1203: safari 1 '],
  ],
  // "All" are those of each list that still stands beside the last one.
  [
    ['trucks at Ndola', 'Safari zilizo wazi — Ndola: 4 '],
    ['and at Kasumbalesa?', 'Safari zilizo wazi — Kasumbalesa: 5 '],
    ['weka zote kwenye excel', '✓ 4 mstari kutoka Safari zilizo wazi — Ndola, na 5 mstari kutoka '],
  ],
  [
    ['trucks at Ndola', 'Safari zilizo wazi — Ndola: 4 '],
    ['zipi hazijashusha', 'Safari zilizo wazi, ambazo hazijashusha — Ndola: 3 '],
    ['weka zote kwenye excel', '✓ 3 mstari kutoka '],
  ],
  [
    ['which trucks are free in dar for loading tomorrow', 'Lori bila safari — Dar es Salaam: '],
    ['only the QIM ones that have a driver', 'Lori zenye dereva, bila safari — Dar es Salaam · QIM TRANSPORT: '],
  ],
  [
    ['which trucks need washing?', 'Sijapata jibu la swali hilo'],
    ['only the QIM ones that have a driver', 'Sijapata jibu la swali hilo'],
  ],
  [
    ['QT-0198 ni ya gari gani', 'Invoice QT-0198 '],
    ['ilifika lini', 'Safari — 1210-2: '],
  ],
  [
    ['expenses za jana', 'Gharama — jana: '],
    ['nani alilipa', 'Sijapata jibu la swali hilo'],
  ],
  // What limits nothing itself keeps the limits of the talk, of whatever kind these are.
  [
    ['gharama za trip 1243', 'Gharama — 1243: '],
    ['hasara ni sh ngapi', 'Faida — 1243: '],
  ],
  [
    ['safari za dar lubumbashi december ni ngapi', 'Safari — Dar es Salaam · Lubumbashi · December 2026: '],
    ['wastani wa gharama', 'Gharama — Dar es Salaam · Lubumbashi · December 2026, wastani: '],
  ],
  [
    ['tarpaulin zipo?', 'Stock — Tarpaulin 12 m: '],
    ['tuliagiza lini mara ya mwisho na kwa nani', 'Order — Tarpaulin 12 m: 2026-12-21 · supplier Kibaha Tyre Centre'],
  ],
  [
    ['tyres kwenye store', 'Stock ya matairi: '],
    ['tuliagiza lini mara ya mwisho', 'Order za matairi: 2026-12-29\n'],
  ],
  [
    ['HC-0350 imelipwa?', 'Invoice HC-0350 '],
    ['faida ni kiasi gani', 'Faida — HC-0350: safari 1 · TZS 13,447,250\n'],
    ['gharama za safari hiyo', 'Gharama — 1203: 4 · TZS 4,232,750\n'],
  ],
  [
    ['salio la Mkuki Chalinze', 'Salio la Mkuki Energies Chalinze: '],
    ['tunadaiwa ngapi', 'Tunadaiwa na Mkuki Energies Chalinze:\n'],
  ],
  // What only narrows or adds up is told by the same list.
  [
    ['mishahara ya december tumeshalipa kiasi gani', 'Mishahara — December 2026: '],
    ['ya madereva peke yao', 'Mishahara ya madereva — December 2026: 203 '],
    ['office staff only', 'Mishahara ya ofisi — December 2026: 33 '],
  ],
  [
    ['gari 3 zilizotumia diesel nyingi mwezi huu', 'Gharama za Diesel — mwezi huu, kubwa zaidi:'],
    ['zile zile mwezi uliopita?', 'Gharama za Diesel — T 636 DEX · T 764 DHM · T 103 DQC · mwezi uliopita, '],
  ],
  [
    ['insurance zilizoisha au zinazoisha wiki hii', 'Hati za bima — hadi 2027-01-03: 6'],
    ['latra nazo', 'Hati za LATRA — hadi 2027-01-03: 13'],
  ],
  [
    ['repairs za T 742 DZG mwaka huu', 'Monthly expenses za service contract — T 742 DZG · mwaka huu: '],
    ['garage gani', 'Monthly expenses za service contract — T 742 DZG · mwaka huu: suppliers 2\n'],
  ],
  [
    ['diesel ya mwezi huu imefika sh ngapi', 'Gharama za Diesel — mwezi huu: '],
    ['compare with november', 'Gharama za Diesel:\n• November 2026: '],
    ['nipe gari 5 zilizotumia zaidi', 'Gharama za Diesel — mwezi huu, kubwa zaidi:\n• T 636 DEX: '],
  ],
  [
    ['orders za store za wiki hii', 'Order — wiki hii: 3 '],
    ['zipi hazijalipwa', 'Order hazijalipwa — wiki hii: 3 '],
    [
      'hiyo ya engine oil ni ndoo ngapi na bei ya moja',
      'Order — Engine oil 20 l · SO-0123 · wiki hii: bado TZS 2,220,000 kati ya TZS 2,220,000 · 12 × Engine oil 20 l, moja TZS 185,000',
    ],
  ],
  [
    ['gari 5 zilizotumia diesel nyingi mwezi huu', 'Gharama za Diesel — mwezi huu, kubwa zaidi:\n• T 636 DEX: '],
    [
      'by litres not money',
      'Gharama za Diesel — mwezi huu, kubwa zaidi:\n' +
        '• T 636 DEX: TZS 12,151,960 · 6 · lita 4040 · TZS 3,008 kwa lita\n\n' +
        '• T 764 DHM: TZS 9,022,860 · 3 · lita 2940 · TZS 3,069 kwa lita\n• T 491 DFG: ',
    ],
  ],
  // Whom or which trucks a list tells is narrowed there, and not told by another list.
  [
    ['who do we owe the most', 'Tunadaiwa na suppliers, kubwa zaidi:'],
    ['tyre shops only', 'Tunadaiwa na suppliers wa matairi, kubwa zaidi:\n• Kibaha Tyre Centre: TZS 18,395,000'],
  ],
  [
    ['tulilipa suppliers ngapi mwezi huu', 'Miamala iliyotoka, ya suppliers — mwezi huu: '],
    ['spare parts pekee', 'Miamala iliyotoka, ya suppliers, ya spare parts — mwezi huu: '],
  ],
  [
    ['how much do we owe fuel stations', 'Gharama za Diesel, ambazo hazijalipwa: '],
    ['deni la zamani ni la lini', 'Gharama za Diesel, ambazo hazijalipwa, ya zamani zaidi:\n• 2026-11-15 '],
  ],
  [
    ['top 5 customers this month', 'Invoice — mwezi huu, kubwa zaidi:\n• Mlima Steel & Pipes: '],
    ['wanadaiwa ngapi hao', 'Invoice hazijalipwa — Mlima Steel & Pipes · Kopa Ridge Mining · '],
  ],
  [
    ['magari ya Esther Swai yameingiza ngapi desemba', 'Invoice — Esther Swai · December 2026: '],
    ['ipi imeleta zaidi', 'Invoice — Esther Swai · December 2026, kubwa zaidi:\n• T 810 DVD: '],
  ],
  // Among one, nobody chooses.
  [
    ['repairs at Morogoro Diesel Clinic this month', 'Gharama za matengenezo — Morogoro Diesel Clinic · mwezi huu: '],
    ['which garage got the most', 'Gharama za matengenezo — mwezi huu, kubwa zaidi:'],
  ],
  [
    ['invoice za Kopa Ridge Mining mwezi huu', 'Invoice — Kopa Ridge Mining · mwezi huu: '],
    ['mteja gani ana nyingi zaidi', 'Invoice — mwezi huu, kubwa zaidi:\n• Mlima Steel & Pipes: '],
  ],
  // What names its own truck and days, or asks how far a truck is, lacks nothing.
  [
    ['matumizi ya diesel mwezi huu', 'Gharama za Diesel — mwezi huu: '],
    ['T 103 DQC ilienda wapi mwezi huu', 'Safari — T 103 DQC · mwezi huu: '],
  ],
  [
    ['safari zilizoanza jana na leo', 'Safari zilizoanza:\n• jana: '],
    ['T 876 DPT imeshashusha?', 'Safari zilizo wazi — T 876 DPT: Ndola (Offloading, '],
  ],
  // "Until now" chooses no days, and "both days" are those that were spoken of.
  [
    ['mishahara ya desemba', 'Mishahara — December 2026: '],
    ['tumelipa ngapi hadi sasa', 'Mishahara — December 2026: '],
  ],
  [
    ['money received today', 'Malipo yaliyopokelewa — leo: '],
    ['and yesterday', 'Malipo yaliyopokelewa — jana: '],
    [
      'who paid most over both days',
      'Malipo yaliyopokelewa — 2026-12-29 – 2026-12-30, kubwa zaidi:\n• Baobab Timber: ',
    ],
  ],
  [
    ['T 379 DMG ilinunuliwa spea wapi', 'Gharama za spare parts — T 379 DMG: supplier Fundi Truck Spares\n'],
    ['tumeshawalipa hao', 'Gharama za spare parts — T 379 DMG: imelipwa yote, TZS 500,000\n'],
  ],
  // What is asked of one of them, or of some, is told of no others.
  [
    ['invoice kubwa ya mlima ambayo haijalipwa', 'Invoice hazijalipwa — Mlima Steel & Pipes, kubwa zaidi:\n• HC-0310 '],
    ['ilikuwa ya safari gani', 'Invoice — HC-0310: safari 1070-1 '],
  ],
  [
    ['HC-0361 imelipwa?', 'Invoice HC-0361 · Kopa Ridge Mining '],
    ['mteja nani', 'Invoice HC-0361 · Kopa Ridge Mining '],
    ['ana deni jumla ngapi', 'Invoice hazijalipwa — Kopa Ridge Mining: 32 '],
  ],
  [
    ['bili za nuru tunduma ambazo hazijalipwa', 'Tunadaiwa na Nuru Petroleum Tunduma:'],
    ['hiyo ya T 221 DVF ni sh ngapi', 'Gharama ambazo hazijalipwa — Nuru Petroleum Tunduma · T 221 DVF: bado '],
  ],
  [
    ['unpaid invoices of twiga', 'Invoice hazijalipwa — Twiga Tiles: 7 · TZS 6,600,000 + USD 16,300 '],
    ['how much is that altogether', 'Invoice hazijalipwa — Twiga Tiles: 7 · TZS 6,600,000 + USD 16,300 '],
    ['leave out the half paid ones', 'Invoice hazijalipwa, bila zilizolipwa sehemu — Twiga Tiles: 5 '],
  ],
  [
    ['petty cash dar ina ngapi', 'Salio la benki — Petty cash Dar es Salaam: '],
    ['tunduma?', 'Salio la benki — Petty cash Tunduma: '],
    ['jumla ya zote mbili', 'Salio la benki — Petty cash Dar es Salaam · Petty cash Tunduma: TZS 2,340,000\n'],
  ],
  [
    ['posho zilizotoka petty cash tunduma wiki hii', 'Miamala iliyotoka, ya posho — Petty cash Tunduma · wiki hii: '],
    ['nani kapata nyingi', 'Miamala iliyotoka, ya posho — Petty cash Tunduma · wiki hii, kubwa zaidi:'],
  ],
  [
    ['gharama za trip 1203', 'Gharama — 1203: 4 '],
    ['faida ni ngapi', 'Faida — 1203: '],
    ['na trip 1107 je', 'Faida — 1107: '],
  ],
  // The first of a ranking is still spoken of, and so is its other end.
  [
    ['gari zipi zipo border ya kasumbalesa', 'Safari zilizo wazi, mpakani — Kasumbalesa: 5 '],
    ['ipi imekaa siku nyingi zaidi hapo', 'Safari zilizo wazi, mpakani — Kasumbalesa, ya zamani zaidi:\n• T 810 DVD'],
    ['hiyo imebeba mzigo wa nani', 'Safari — 1055-1: mteja Twiga Tiles\n'],
  ],
  [
    ['which truck made the most money this month', 'Faida — mwezi huu, kubwa zaidi:\n• T 355 DNJ: '],
    ['ukitoa matumizi yake inabaki ngapi', 'Faida — T 355 DNJ · mwezi huu: '],
    ['and the worst one?', 'Faida — mwezi huu, ndogo zaidi:\n• T 617 DAR: '],
  ],
  // One month after another is held against it, and a state against those before it.
  [
    ['safari za dar mbeya mwezi huu ngapi', 'Safari — Dar es Salaam · Mbeya · mwezi huu: '],
    ['na novemba', 'Safari — Dar es Salaam · Mbeya · November 2026: '],
    ['ipi ilikuwa nyingi', 'Safari — Dar es Salaam · Mbeya:\n• November 2026: '],
  ],
  [
    ['safari ngapi tumefanya mwezi huu', 'Safari — mwezi huu: '],
    ['na uliopita', 'Safari — mwezi uliopita: '],
    ['zimeongezeka au zimepungua', 'Safari:\n• mwezi uliopita: '],
  ],
  [
    ['gari za kwenda lubumbashi ngapi', 'Safari zilizo wazi — Lubumbashi: 8 '],
    ['ngapi ziko border', 'Safari zilizo wazi, mpakani — Lubumbashi: 4 '],
    ['ngapi zimefika', 'Safari zilizo wazi, zilizofika — Lubumbashi: lori T 249 DGQ'],
    ['zingine je', 'Safari zilizo wazi, bila zilizofika — Lubumbashi: 7 '],
  ],
] as const)('below an answer its list and its times hold: %j, %j', async (...turns) => {
  // Taken once for a row, outside the loop: the turns of a row share their memory, while the rows
  // share nothing but the books.
  const talk = startTalk('CEO', books);
  // The row is spread into `turns`, so it may have any number of pairs, though the title has room
  // for just the first two. Only the expected length of a reply is compared, which allows an empty
  // text as well: it fits any reply, and one turn uses that where a question is merely passed on
  // and its wording doesn't matter. It still has to be said, as the turn after it must find the
  // list from before.
  for (const [words, told] of turns) expect((await talk.says(words)).message.slice(0, told.length)).toBe(told);
});
