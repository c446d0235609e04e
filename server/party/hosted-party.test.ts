/*
 * Plays whole parties by the real rules and checks what their players are told and answered.
 * Chance comes from a seed, so two runs can be compared word for word. What a seat is told is read
 * back through the same packing that the server sends. The language and its text port belong to
 * the whole module, not to a party: whoever changes them with speak must put them back for the
 * tests that follow.
 */
import { expect, test } from 'vitest';
import { applyDataLanguage, markerTexts, setLang, setTextPort, type TextPort } from '../../src/lang';
import { readParty } from '../../src/net/party-states';
import { mulberry32, runAITurn, withG, withRandom } from '../../src/rules';
import {
  carryOut,
  createParty,
  type HostedParty,
  liveYear,
  openParty,
  packForStore,
  textsFor,
} from './hosted-party';
import { unpackParty } from './packed-messages';
import type { Listener } from './party-tasks';

const YEARS = 60;

/** Each party with chance of its own, so that it can be played again. */
function begin(seed: number) {
  const party = createParty({ size: 'small', opponents: 3, seed, места: [{}, { раса: 'krogan' }] });
  const chance = mulberry32(seed);
  return { party, chance, live: () => withRandom(chance, () => liveYear(party)) };
}

test('parties that share a thread don’t touch each other', () => {
  const alone = [3, 4].map((seed) => {
    const { party, live } = begin(seed);
    for (let year = 0; year < YEARS; year++) live();
    return commonText(party);
  });
  // Both parties are made before either lives a year, and then take turns; a state or a chance
  // that leaked from one to the other would change a text.
  const together = [3, 4].map(begin);
  for (let year = 0; year < YEARS; year++) for (const { live } of together) live();
  expect(together.map(({ party }) => commonText(party))).toEqual(alone);
});

test('every seat is told its own news once over each link, until they are known to have arrived', () => {
  const { party } = begin(5);
  // The news goes straight into the state's queue, and liveYear collects it under the next number.
  // Without a seat it is for everyone.
  const tell = (text: string, кому?: number) => {
    party.state.toastQueue.push({ text, kind: 'good', data: { кому } });
    liveYear(party);
  };
  // Not a mere look: a `seen` above 0 makes textsFor forget for good what this seat has seen. The
  // filter leaves out news that the rules themselves made in those years.
  const told = (seat: number, sent = 0, seen = 0, of = party) =>
    read(of, { seat, sent, seen }).toastQueue.flatMap(({ text }) => (text.startsWith('for') ? [text] : []));
  tell('for all');
  const { lastNews = 0 } = read(party, { seat: 0, sent: 0, seen: 0 }) as { lastNews?: number };
  // Quotes and a backslash, because the text is escaped twice on its way: as JSON, and again
  // inside a JSON string.
  tell('for "krogan" \\ only', 1);
  expect(told(0, lastNews)).toEqual([]);
  // The link is lost, and with it what was on its way.
  expect(told(0)).toEqual(['for all']);
  expect(told(1, lastNews)).toEqual(['for "krogan" \\ only']);
  expect(told(0, lastNews, lastNews)).toEqual([]);
  // Even a new link, to which nothing was sent, gets nothing now: the line before reported the
  // news as seen. Seat 1 never did, so below it still finds both, even in the stored party.
  expect(told(0)).toEqual([]);
  expect(told(1, 0, 0, openParty(packForStore(party), 1))).toEqual(['for all', 'for "krogan" \\ only']);
});

test('news of a party that goes on from an earlier state come after all that its players have seen', () => {
  const { party } = begin(5);
  const stored = packForStore(party);
  // Three years with news each give the first party the numbers 1 to 3. A reopened one starts from
  // its opening times NUMBERS_OF_OPENING, so its first number must lie above the last of the one
  // before.
  const lastNews = [party, openParty(stored, 1), openParty(stored, 2)].map((each) => {
    for (let year = 0; year < 3; year++) {
      each.state.toastQueue.push({ text: 'new', kind: 'good', data: {} });
      liveYear(each);
    }
    return [each.news[0].number, each.lastNews];
  });
  expect(lastNews.flat()).toEqual(lastNews.flat().sort((a, b) => a - b));
});

test('however many of one kind come at once, an absent player also finds what else has happened', () => {
  const { party } = begin(5);
  const heap = Array.from({ length: 45 }, () => ({ text: 'promoted', kind: 'crew', data: {} }) as const);
  // At least 46 news for 40 places: keeping just the latest 40 would drop the conquest, which is
  // the oldest.
  party.state.toastQueue.push({ text: 'conquered', kind: 'capture_win', data: {} }, ...heap);
  liveYear(party);
  const { toastQueue } = read(party, { seat: 0, sent: 0, seen: 0 });
  expect([toastQueue[0].text, toastQueue.length]).toEqual(['conquered', 40]);
});

test('a party of the server reads as if it had been played in the player’s own language', () => {
  // Played only once; each language is then put in while reading, and must match a party played in
  // that language from the start.
  const told = play('ru', markerTexts);
  for (const language of ['en', 'uk']) {
    const alone = textsOf(play(language), language);
    // Two empty lists would be equal too.
    expect(alone.length).toBeGreaterThan(300);
    expect(textsOf(told, language)).toEqual(alone);
  }
  speak('ru');
});

test('what an order could not do, or not all of it, is never answered as done', () => {
  const { party } = begin(4);
  const { players, ships, galaxy } = party.state;
  const [home, foreign] = [0, 1].map((seat) => galaxy.stars.find(({ ownerId }) => ownerId === seat)!);
  const own = ships.filter(({ ownerId }) => ownerId === 0);
  const near = galaxy.links.flatMap(({ a, b }) => (a === home.id ? [b] : b === home.id ? [a] : []))[0];
  const order = (что: string, data: object) => carryOut(party, 0, что, data);
  const design = { ...players[0].blueprints[0], id: 'bp_last' };
  // One worker more than the colony has inhabitants.
  const all = { farm: home.colony!.pop + 1, ind: 0, sci: 0, mine: 0 };

  expect(order('чертёж', { чертёж: design })).toEqual({ isDone: true });
  while (players[0].blueprints.length < 60) players[0].blueprints.push({ ...design, id: 'bp_more' });
  // With 60 designs there is no room for another, but one whose id is already there may still be
  // saved.
  expect(order('чертёж', { чертёж: design })).toEqual({ isDone: true });
  const refusals = {
    'проектов уже слишком много': order('чертёж', { чертёж: { ...design, id: 'bp_61' } }),
    'на эти работы не хватает жителей': order('хозяйство', { звезда: home.id, налог: 7, alloc: all }),
    'сейчас это невозможно': order('хозяйство', { звезда: foreign.id, налог: 7 }),
    'не все корабли смогли его выполнить': order('флот', { корабли: [own[0].id, 'lost'], куда: near }),
  };
  for (const [refusal, outcome] of Object.entries(refusals))
    expect(outcome).toEqual({ refusal, isDone: true });
  // What could be done was done in spite of the refusals: the tax was set and the ship that exists
  // set out. Orders change the state in place, so the objects found above show it.
  expect([home.colony!.tax, own[0].travel !== null]).toEqual([7, true]);
});

test('a numbered order is judged once, and its refusal told again however late it is asked for', () => {
  const { party } = begin(4);
  const order = (number: number, isOn?: boolean) =>
    isOn === undefined
      ? carryOut(party, 0, 'флот', { корабли: ['lost'], куда: '' }, number)
      : carryOut(party, 0, 'convoys', { isOn }, number);
  const { refusal } = order(1);
  expect(refusal).toBeTruthy();
  expect(order(2, false).refusal).toBeUndefined();
  // Both numbers are at or below the last one judged, 2, so neither order is carried out again.
  // The second asks for the opposite this time; had it been judged anew, the convoys would be on.
  expect([order(1).refusal, order(2, true).refusal]).toEqual([refusal, undefined]);
  expect(party.state.convoysBySeat?.[0]).toBe(false);
});

function speak(language: string, port?: TextPort): void {
  // The port is taken away first and the new one set last, so that the data change language
  // without either.
  setTextPort();
  setLang(language);
  applyDataLanguage();
  setTextPort(port);
}

/** A whole party with all that its people were told. They play like the computer, so that much happens to them. */
function play(language: string, port?: TextPort): string {
  speak(language, port);
  const { party, chance, live } = begin(29);
  const { state } = party;
  const people = state.players.slice(0, 2);
  // Names given here are the same in every language, and textsOf compares the names of players
  // too.
  people[0].name = 'OLENA';
  people[1].name = 'TARAS';
  const told = new Set<object>();
  for (let year = 0; year < 4 * YEARS; year++) {
    withG(state, () => withRandom(chance, () => people.forEach(runAITurn)));
    live();
    // Gathered every year, since old news is dropped when too much is waiting. News that stays for
    // years is the same object each time, so the set holds it once.
    for (const each of [...state.messages, ...party.news.map(({ item }) => item)]) told.add(each);
  }
  return JSON.stringify({ ...read(party, { seat: 0, sent: 0, seen: 0 }), messages: [...told] });
}

function textsOf(told: string, language: string): string[] {
  // The language must be set before readParty, which gives the texts in it.
  speak(language);
  const { messages, хроника = [], ships, players } = readParty(told, 0);
  const designs = players.flatMap(({ blueprints }) => blueprints);
  return [
    ...[...messages, ...хроника].map(({ text }) => text),
    ...[...ships, ...designs, ...players].map(({ name }) => name),
  ];
}

/**
 * Without listeners there is no news in it, only what all seats are told alike.
 */
const commonText = (party: HostedParty) => unpackParty(textsFor(party, []).common);

function read(party: HostedParty, listener: Listener): HostedParty['state'] {
  const { common, news } = textsFor(party, [listener]);
  // The seat's own piece comes after the common one, whose news lists are empty: of two fields
  // with one name JSON.parse keeps the later. A seat without news adds no bytes.
  const packed = Buffer.concat([common, news.get(listener.seat) ?? Buffer.alloc(0)]);
  return JSON.parse(unpackParty(packed));
}
