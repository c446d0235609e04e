/** Orders of a power as a whole: relations, research and ship designs. */
import { retoldText } from '../../lang';
import { peaceChance } from '../ai';
import { вОчередьНауки, изОчередиНауки, очередьНауки, подтянутьНауку } from '../economy';
import type { Blueprint } from '../fleet';
import {
  acceptOffer,
  atWar,
  findOffer,
  haveMet,
  MOST_PARTS,
  peaceRefusal,
  refuseOffer,
  tellPerson,
  переговорыЖдать,
  переговорыЗасечь,
} from '../fleet';
import {
  armorOf,
  clamp,
  engineOf,
  gameYear,
  hullOf,
  isPlainRecord,
  KEPT_DESIGNS,
  random,
  weaponOf,
  человекНаМесте,
} from '../state';
import type { Player, ResearchRef, Seat } from '../state/party-records';
import type { OrderEnvironment } from './orders';
import { type OrderData, plainWords, text, type Unread, wholeNumber } from './orders-reading';

const RESEARCH_TYPES: readonly ResearchRef['type'][] = ['building', 'hull', 'engine', 'armor', 'weapon'];
const LONGEST_DESIGN_NAME = 40;
const MOST_DESIGNS = 60;
/** Screens offer up to 2. Greater ones change nothing but the shares, until they outgrow all numbers. */
const MOST_WEIGHT = 100;
/** What screens give as the reason, each in its player's language. */
const REASONS = [
  'diplo.youDeclared',
  'diplo.talksOk',
  'diplo.tributePaid',
  'meet.warWhy',
  'meet.treatyWhy',
] as const;

/** War is one side's choice. Peace takes the other side's consent, which is never the sender's to give. */
export function changeRelation(seat: Seat, data: OrderData<'дипломатия'>, env: OrderEnvironment): undefined {
  const me = env.getPlayer(seat);
  const other = env.getPlayer(wholeNumber(data.кому, -1));
  if (!me || !other || !isHeard(me, other, data, env)) env.leaveOut?.('сейчас это невозможно');
}

export function declineOffer(seat: Seat, data: OrderData<'refuseOffer'>): undefined {
  const offer = findOffer(wholeNumber(data.кому, -1), seat);
  if (offer) refuseOffer(offer);
}

export function directResearch(seat: Seat, data: OrderData<'наука'>, env: OrderEnvironment): undefined {
  const player = env.getPlayer(seat);
  if (!player) return;
  const item = readItem(data.разработка);
  if (item) {
    env.setActiveResearch(player, item.type, item.id);
    const { type, id } = player.sciActive ?? {};
    if (type !== item.type || id !== item.id) env.leaveOut?.('сейчас это невозможно');
  }
  player.theorySplit = clamp(wholeNumber(data.раскол, player.theorySplit), 0, 100);
  if (Array.isArray(data.области) && data.области.length === 5) {
    player.catAlloc = data.области.map((weight) => clamp(wholeNumber(weight), 0, MOST_WEIGHT));
  }
}

export function queueResearch(
  seat: Seat,
  data: OrderData<'queueResearch'>,
  env: OrderEnvironment,
): undefined {
  const player = env.getPlayer(seat);
  const item = readItem(data.разработка);
  if (!player || !item) return;
  вОчередьНауки(player, item.type, item.id);
  // What its player saw under research may have ended meanwhile.
  подтянутьНауку(player);
}

/** Named by the item, since its place may have moved on meanwhile. */
export function dropResearch(seat: Seat, data: OrderData<'dropResearch'>, env: OrderEnvironment): undefined {
  const player = env.getPlayer(seat);
  const item = readItem(data.разработка);
  if (!player || !item) return;
  const place = очередьНауки(player).findIndex(({ type, id }) => type === item.type && id === item.id);
  изОчередиНауки(player, place);
}

export function dropDesign(seat: Seat, data: OrderData<'чертёжУбрать'>, env: OrderEnvironment): undefined {
  const player = env.getPlayer(seat);
  const id = text(data.id);
  if (!player || !id || KEPT_DESIGNS.includes(id)) return;
  player.blueprints = player.blueprints.filter((design) => design.id !== id);
}

/** Keeps any well-formed design: whether it can be built is checked when it is. */
export function adoptDesign(seat: Seat, data: OrderData<'чертёж'>, env: OrderEnvironment): undefined {
  const player = env.getPlayer(seat);
  const design = isPlainRecord(data.чертёж) ? readDesign(data.чертёж, seat) : null;
  if (!design) env.leaveOut?.('сейчас это невозможно');
  if (!player || !design) return;
  const place = player.blueprints.findIndex(({ id }) => id === design.id);
  if (place >= 0) player.blueprints[place] = design;
  else if (player.blueprints.length < MOST_DESIGNS) player.blueprints.push(design);
  else env.leaveOut?.('проектов уже слишком много');
}

/** Also when there is nothing left to do, since the other side has just wished the same. */
function isHeard(me: Player, other: Player, data: OrderData<'дипломатия'>, env: OrderEnvironment): boolean {
  if (other.id === me.id || other.isPirate || !other.alive || !haveMet(me.id, other.id)) return false;
  const reason = retoldText(plainWords(data.причина) ?? '', REASONS);
  if (data.состояние === 'war') {
    env.setDiploState(me.id, other.id, 'war', reason);
    return true;
  }
  // A standing offer is accepted as it stands: a demanded tribute is paid, or there is no peace.
  const offer = findOffer(other.id, me.id);
  if (offer) return acceptOffer(offer);
  if (!atWar(me.id, other.id)) return true;
  if (data.isAnswer || переговорыЖдать(me.id, other.id) > 0 || findOffer(me.id, other.id)) return false;
  if (agreesToPeace(me, other, env)) env.setDiploState(me.id, other.id, 'peace', reason);
  return true;
}

function agreesToPeace(me: Player, other: Player, env: OrderEnvironment): boolean {
  const { G } = env;
  const isPerson = человекНаМесте(other.id);
  if (isPerson || env.isAhead) {
    // Another player finds the offer among the ones of computer powers, and answers it the same way.
    G.diploOffers ??= [];
    G.diploOffers.push({ fromId: me.id, toId: other.id, kind: 'peace', sum: 0, year: gameYear(G.turn) });
    if (env.isAhead) return false;
  }
  G.нашиПредложения ??= {};
  G.нашиПредложения[other.id] = G.turn;
  переговорыЗасечь(me.id, other.id);
  if (isPerson) return false;
  const agrees = random() < peaceChance(me.id, other.id);
  if (!agrees) tellPerson(me.id, peaceRefusal(other.id, me.id));
  return agrees;
}

function readItem(data: unknown): ResearchRef | null {
  if (!isPlainRecord(data)) return null;
  const item: Unread<ResearchRef> = data;
  const type = RESEARCH_TYPES.find((each) => each === item.type);
  return type ? { type, id: wholeNumber(item.id, -1) } : null;
}

function readDesign(data: Unread<Blueprint>, ownerId: Seat): Blueprint | null {
  const id = text(data.id);
  const name = plainWords(data.name);
  if (!id || name === undefined || name.length > LONGEST_DESIGN_NAME) return null;
  const { hullId, engineId, engineCount, armorId, armorCount, weaponId, weaponCount } = data;
  const hull = isNumber(hullId) ? hullOf(hullId) : undefined;
  if (!hull || hull.colonizer !== Boolean(data.colonizer)) return null;
  if (!isNumber(engineId) || !isNumber(armorId) || !isNumber(weaponId)) return null;
  if (!engineOf(engineId) || !armorOf(armorId) || !weaponOf(weaponId)) return null;
  if (!isPartCount(engineCount) || !isPartCount(armorCount) || !isPartCount(weaponCount)) return null;
  return {
    id,
    name,
    hullId: hull.id,
    engineId,
    engineCount,
    armorId,
    armorCount,
    weaponId,
    weaponCount,
    colonizer: hull.colonizer,
    locked: Boolean(data.locked),
    ownerId,
  };
}

function isNumber(value: unknown): value is number {
  return typeof value === 'number';
}

function isPartCount(value: unknown): value is number {
  return Number.isInteger(value) && (value as number) >= 0 && (value as number) <= MOST_PARTS;
}
