/** They say nothing of the records, wherever they stand. */
export const FILLERS =
  'batch, batch of, tied up, tied up in, provide, provide me with, furnish, supply me with, although, concerning, regarding, with regard to, with regards to, in regard to, indeed, maybe, perhaps, probably, quite, rather, pretty, therefore, thus, though, via, ' +
  'very, upon, myself, ourselves, themselves, yourself, itself, himself, herself, somehow, someone, somewhere, however, meanwhile, ' +
  'should, shall, ought to, ive, youre, weve, theres, cuz, coz, honest, to be honest, at all times, in place, on record, on file, on our books, in the books, ' +
  'anyway, approximately, roughly, takriban, eh, fasta, asee, btw, by the way, umm, ziko karibu, zipo karibu, yako karibu, yapo karibu, iko karibu, yuko karibu, nearby, ukipanga, tukipanga, nikipanga, registration, as well, as we speak, gone, jamaa, akina, kina, kutokana, kutokana na, kushinda, miongoni, miongoni mwa, nipigie hesabu, nipigie hesabu ya, piga hesabu, piga hesabu ya, ' +
  'several, usajili, usajili wa, inside, anybody else, anyone else, go, ran, hatua ya, nyuma ya, hooked, hooked to, attached, attached to, coupled to, start with, starting with, after all, ' +
  'changed my mind, nimebadili mawazo, nimebadilisha mawazo, to bother you, to disturb you, kukusumbua, ' +
  'kwa usumbufu, ndiyo, ndio, ndio hiyo, ndiyo hiyo, kama ndiyo, kama ndio, if so, if yes, usichanganye, usizichanganye, bila kuchanganya, in english, ' +
  'in swahili, kwa kiingereza, kwa kiswahili, we work with, we do business with, we deal with, how about, ' +
  'kwenda na kurudi, za kwenda na kurudi, ya kwenda na kurudi, there and back, round trip, vyetu, into, ' +
  'kwa sababu hiyo, for that reason, because of that, holding, enter, entered, neti, minute, at the minute, ' +
  'later this, muda huu, wakati huu, kipindi hiki, at the moment, at present, went, placed, ' +
  'row, rows, mstari, mistari, column, columns, kolamu, safu, sheet, shs, current, mezani, mezani kwangu, mrejesho, seti, quantities, with quantities, ' +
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
  'hesabu, on top of that, inabidi, acha, mara moja, hata mara moja, mwenye jina, sh, mean, pull, pull out, kindly, remind me, ' +
  'possible, if possible, prepare, altogether, overall, everybody, everyone, among, for the month, asks, she asks, ' +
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
  'zipo, anao, anayo, anazo, tuna, tunao, tunazo, tunayo, tunacho, unao, unazo, unayo, wewe, nina, ina, zina, ana, wana, lina, yana, una, tunalo, mna, app, nakala, za marekani, yabaki, zibaki, wabaki, pia, tena, basi, ' +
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
  'vilevile, vile vile, au nyingine, au wengine, how was, how were, mno, mungu wangu, my god, on the other side, ikiwemo, ikiwamo, zikiwemo, zikiwamo, wakiwemo, yakiwemo, including';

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
