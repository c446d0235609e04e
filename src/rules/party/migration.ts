/**
 * Brings a party from outside (a slot, an import, a server's state) up to the present records. The chain only
 * adds, converts and repairs, and a second pass changes nothing, since it runs on every state a server sends.
 */
import { galacticEventDef, RACES } from '../content';
import { migrateEconomyV2 } from '../economy';
import { diploKey, freeDesignId, type Ship, очиститьЭффектыБоя } from '../fleet';
import {
  buildingOf,
  gameYear,
  generatePlanetVisual,
  generateStarLore,
  hashStr,
  isPlainRecord,
  laneList,
  mulberry32,
  noNeglect,
  PLANET_KINDS,
  trimAllocToPop,
} from '../state';
import type { Colony, GameState, Player, Star } from '../state/party-records';
import { loadHallOfFame, породитьЗоны, столицыДляЗон } from '../threats';
import { repairNumbers } from './repair-numbers';
import { makePirates } from './seats';

/** Turn of the last notice of idle science, for a power that never had one. */
const NEVER = -9999;

/** A room's party keeps its texts as markers; these of older versions have no wording. */
const UNWORDED_NEWS =
  /§(news\.(attackComing|warDeclared|tributeAsked|peaceOffered|settlersAt|theoryStuck)|log\.(rivalHolds|novaHome|novaDoomed|unarmedSurrounded\w*)|diplo\.offerUnanswered)§/;
const UNWORDED_PREFIX = '§victory.dominion§§: ';

/** What older versions saved by another name. */
interface OlderParty {
  readonly засчитана?: boolean;
  readonly endCounted?: boolean;
}

/** The whole chain over a state just read. Throws when it can't be made a party. */
export function migrateParty(read: unknown): GameState {
  if (!isPlainRecord(read)) throw new Error('Not a party');
  const party = read as unknown as GameState;
  repairNumbers(party);
  ensureStarVisuals(party);
  ensurePlayerResearch(party);
  migrateSave(party);
  return party;
}

/** Fills in missing looks and descriptions of stars, lanes and zones. */
export function ensureStarVisuals(party: GameState): void {
  const { galaxy } = party;
  if (!galaxy?.stars) return;
  galaxy.stars.forEach((star, i) => {
    star.visual ??= generatePlanetVisual(star.id ?? `star_${i}`, i);
    star.lore ??= generateStarLore(star, i);
    star.visual.tempCode ||= (star.lore.spectral ?? 'G').charAt(0).toLowerCase();
    fillLooks(star);
  });
  galaxy.links ??= laneList(galaxy.stars);
  if (!Array.isArray(galaxy.zones)) {
    // The same galaxy gets the same zones at every load.
    const seed = hashStr(galaxy.stars.map(({ id, x, y }) => `${id}:${x}:${y}`).join(','));
    galaxy.zones = породитьЗоны(galaxy, столицыДляЗон(party), seed);
  }
}

/** The oldest parties lack these two choices; the star's id makes them, so they stay the same at every load. */
function fillLooks({ id, visual }: Star): void {
  const draw = mulberry32(hashStr(id));
  visual.surfaceRoll ??= draw();
  for (const world of visual.planets ?? []) {
    world.kind ??= PLANET_KINDS[Math.floor(draw() * PLANET_KINDS.length)].kind;
  }
}

/** Fills in missing fields of science and money, the news queues, and newer fields of colonies. */
export function ensurePlayerResearch(party: GameState): void {
  if (!party.players) return;
  party.battleReports ??= [];
  party.toastQueue ??= [];
  for (const player of party.players) fillPlayer(player);
  for (const colony of coloniesOf(party)) {
    colony.spec ??= null;
    if (!Array.isArray(colony.queued)) colony.queued = [];
    colony.terraLevel ??= 0;
    colony.oreBonus ??= 0;
    colony.strikeYears ??= 0;
  }
}

/** Converts the older economy and retired values, and adds the pirates where they are missing. */
export function migrateSave(party: GameState | null | undefined): void {
  if (!party) return;
  migrateEconomyV2(party);
  party.последняяДракаДержав ??= party.turn || 0;
  party.victory ||= 'conquest';
  const { засчитана, endCounted } = party as OlderParty;
  if (засчитана || endCounted) party.countedEnds ??= [isWonInHall(party) ? 'won' : 'lost'];
  party.contacts ??= {};
  party.diplo ??= {};
  party.переговоры ??= {};
  fillLists(party);
  party.convoys ??= true;
  party.convoyLimit ??= 3;
  dropUnwordedNews(party);
  declareQueuedWars(party);
  очиститьЭффектыБоя(party.ships);
  for (const relation of Object.values(party.diplo)) {
    if (relation.state === 'neutral') Object.assign(relation, { state: 'peace', treaty: false });
  }
  for (const player of party.players) {
    player.failedAttacks ??= {};
    player.failedAtYear ??= {};
    player.defeats ??= 0;
    player.betrayals ??= 0;
    partDesigns(player, party.ships);
  }
  if (!party.players.some(({ isPirate }) => isPirate)) {
    party.players.push(makePirates(Math.max(...party.players.map(({ id }) => id)) + 1));
  }
  for (const star of party.galaxy.stars) repairStar(star);
}

/** Older saves tell that an end has counted, but not which. They stand at the year that the hall has for it. */
function isWonInHall({ players: [own], turn }: GameState): boolean {
  return loadHallOfFame().some(({ won, name, year }) => won && name === own.name && year === gameYear(turn));
}

function fillPlayer(player: Player): void {
  player.sciCompleted ??= [];
  player.sciActive ??= null;
  player.sciProgress ??= 0;
  player.theorySplit ??= 50;
  if (!isFive(player.catAlloc)) player.catAlloc = [1, 1, 1, 1, 1];
  if (!isFive(player.catPoints)) player.catPoints = [0, 0, 0, 0, 0];
  player.theoryLevel ??= 0;
  player.theoryProgress ??= 0;
  player.doctrines ??= [];
  player.sciNeglect ??= noNeglect();
  player.debtYears ??= 0;
  player.наукаПростойСказано ??= NEVER;
  player.race ||= (RACES.find(({ spec }) => spec === player.spec) ?? RACES[0]).id;
}

function fillLists(party: GameState): void {
  for (const key of ['встречиЖдут', 'convoyShips', 'galacticEvents', 'хроника', 'history'] as const) {
    if (!Array.isArray(party[key])) party[key] = [];
  }
  // A newer version may have kinds of its own.
  party.galacticEvents = party.galacticEvents.filter(({ kind }) => galacticEventDef(kind));
  for (const player of party.players) if (!Array.isArray(player.sciQueued)) player.sciQueued = [];
}

/** Older versions gave a new design the id of one that had changed its hull. The id stays with that one. */
function partDesigns({ id: owner, blueprints }: Player, ships: readonly Ship[]): void {
  blueprints.forEach((design, place) => {
    const { id, hullId } = design;
    const first = blueprints.findIndex((each) => each.id === id);
    if (first === place) return;
    design.id = freeDesignId(blueprints, id);
    if (blueprints[first].hullId === hullId) return;
    for (const { ownerId, blueprintSnapshot: built } of ships) {
      if (ownerId === owner && built?.id === id && built.hullId === hullId) built.id = design.id;
    }
  });
}

function dropUnwordedNews(party: GameState): void {
  for (const list of [party.messages, party.хроника, party.toastQueue, party.forcedEvents]) {
    if (!Array.isArray(list)) continue;
    for (let i = list.length - 1; i >= 0; i--) {
      const text = list[i]?.text;
      if (UNWORDED_NEWS.test(text)) list.splice(i, 1);
      else if (text?.startsWith?.(UNWORDED_PREFIX)) list[i].text = text.slice(UNWORDED_PREFIX.length);
    }
  }
}

/** Wars were once announced as offers; such an announcement is now simply a war. */
function declareQueuedWars(party: GameState): void {
  if (!Array.isArray(party.diploOffers)) return;
  const { turn } = party;
  party.diploOffers = party.diploOffers.filter((offer) => {
    if (offer?.kind !== 'war') return Boolean(offer);
    party.diplo![diploKey(0, offer.fromId)] = { state: 'war', since: turn, grudge: turn };
    return false;
  });
}

function repairStar(star: Star): void {
  if (star.visual) star.visual.trait ??= null;
  star.anomaly ??= null;
  const { colony } = star;
  if (!colony) return;
  colony.buildings = [...new Set(colony.buildings)].filter((id) => buildingOf(id));
  trimAllocToPop(colony);
  colony.res ??= { metal: 15, crystal: 10, gas: 10 };
  colony.trait ??= star.visual?.trait ?? null;
  colony.traitKnown ??= Boolean(star.traitKnown);
  colony.occupied ??= 0;
  colony.refugees ??= 0;
}

function coloniesOf(party: GameState): Colony[] {
  return party.galaxy.stars.flatMap(({ colony }) => colony ?? []);
}

function isFive(list: unknown): boolean {
  return Array.isArray(list) && list.length === 5;
}
