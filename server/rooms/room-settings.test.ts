import { expect, test } from 'vitest';
import { raceById } from '../../src/rules';
import type { Member, Room } from './room';
import {
  fittingSettings,
  readName,
  readNumber,
  readRaceChoice,
  readRoomSettings,
  readWishes,
} from './room-settings';

const { color } = raceById('terran');

test.each([
  ['a direction of the race', { раса: 'terran', spec: 'VOEN' }, { race: 'terran', spec: 'VOEN', color }],
  ['one that others have', { раса: 'terran', spec: 'ENGIN' }, { race: 'terran', spec: 'UNIV', color }],
  ['another colour', { раса: 'terran', цвет: '#000000' }, { race: 'terran', spec: 'UNIV', color }],
  ['no such race', { раса: 'nobody', spec: 'VOEN', цвет: color }, { race: '', spec: '', color: '' }],
])('a player who chooses %s gets what the rules offer', (_, sent, choice) => {
  expect(readRaceChoice(sent)).toEqual(choice);
});

test('a record in place of a number is no number', () => {
  const odd = { toString: 1, valueOf: 1 };
  expect([readNumber(odd), readRoomSettings({ мест: odd }, []).мест]).toEqual([undefined, 4]);
});

test('a computer power takes no race that somebody holds', () => {
  const боты = ['terran', 'sylph', 'sylph', 'krogan'].map((раса) => ({ раса }));
  const settings = readRoomSettings({ мест: 5, боты }, [{ race: 'terran' }, { race: '' }]);
  expect(settings.боты.map(({ раса }) => раса)).toEqual([null, 'sylph', null]);
});

test('computer powers that give way to players are back once those have left, whatever the host has set meanwhile', () => {
  const player = (race: string) => ({ race }) as Member;
  const host = player('terran');
  const room: Pick<Room, 'settings' | 'members'> = { settings: {}, members: [host] };
  const announce = (changes: object) => {
    room.settings = readWishes({ ...fittingSettings(room), ...changes }, room);
  };
  const races = () => fittingSettings(room).боты?.map(({ раса }) => раса);
  announce({ боты: ['sylph', 'krogan', null].map((раса) => ({ раса, сложность: 'hard' })) });
  room.members = [host, player('sylph')];
  expect(races()).toEqual([null, 'krogan']);
  announce({ size: 'huge' });
  room.members = [host];
  expect(races()).toEqual(['sylph', 'krogan', null]);

  room.members = [host, player(''), player('')];
  announce({ боты: [] });
  room.members = [host];
  expect(races()).toEqual([]);
});

const ACUTE = '\u0301';

test.each([
  ['a name', ' Anna <b>', 'ANNA B'],
  ['Vietnamese', 'Nguyễn'.normalize('NFD'), 'NGUYỄN'.normalize('NFD')],
  ['Hindi', 'ज़ेंकृष्णा', 'ज़ेंकृष्णा'],
  ['Thai', 'น้ำทิพย์', 'น้ำทิพย์'],
  ['Burmese', 'လျှို့ဝှက်', 'လျှို့ဝှက်'],
  ['Hebrew with its vowels', 'שָּׁלוֹם', 'שָּׁלוֹם'],
  ['Arabic with its vowels', 'مُحَمَّد', 'مُحَمَّد'],
  ['an emoji', '❤️', '❤️'],
  ['marks drawn over other lines', `A${ACUTE.repeat(15)}B`, `A${ACUTE.repeat(4)}B`],
  ['letters that draw nothing', '\u3164\u115f\u1160\uffa0', 'ИГРОК'],
  ['symbols and marks that draw nothing', '\u2800 \ufe0f\u17b4\ufffc', 'ИГРОК'],
  ['a mark on nothing', `\u3164${ACUTE}`, 'ИГРОК'],
])('the others see %s as it should be', (_, sent, seen) => {
  expect(readName(sent)).toBe(seen);
});
