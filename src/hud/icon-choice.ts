/** Which icon stands for a piece of news, a discovery, a building or a colony's present work. */
import { type Markup, NO_MARKUP } from '../lang';
import type { BuildingType, ResearchItem } from '../rules/content';
import {
  buildingOf,
  type Colony,
  getPlayer,
  getStar,
  type NewsData,
  type NewsSign,
  type ResearchRef,
} from '../rules/state';
import {
  armorIcon,
  artifactIcon,
  bcatIcon,
  captureIcon,
  eliminationIcon,
  engineIcon,
  starDiscoverIcon,
  weaponIcon,
} from './drawn-icons';
import { satelliteIcon, shipIcon } from './model-icons';
import { значокПланетыХолст } from './world-icons';

const SIZE = 24;
const JOB_SIZE = 26;
/** The laser defence is the one building that orbits as a model of its own. */
const DEFENCE_LASERS = 10;

type Pictured = ResearchRef & Partial<Pick<ResearchItem, 'cat'>>;

const NEWS_ICONS: Readonly<Record<string, (size: number, data: NewsData) => Markup>> = {
  pop_up: (size) => bcatIcon('FARM', size),
  pop_down: (size) => bcatIcon('FARM', size),
  building: (size, data) => bcatIcon(String(data.cat ?? 'ECON'), size),
  ship: (size, data) => shipIcon(hullIn(data), Boolean(data.colonizer), size),
  colony: (size) => shipIcon(null, true, size),
  artifact: artifactIcon,
  star: starDiscoverIcon,
  contact: starDiscoverIcon,
  capture_win: (size) => captureIcon(size, true),
  peace: (size) => captureIcon(size, true),
  war: (size) => captureIcon(size),
  capture_loss: (size) => captureIcon(size),
  elimination: eliminationIcon,
  battle: weaponIcon,
  crew: (size) => bcatIcon('MORALE', size),
  mutiny: (size, data) => shipIcon(hullIn(data), false, size),
  research: (size, data) => researchIcon(data.item as Pictured | undefined, size),
  level_up: (size) => bcatIcon('SCI', size),
};

const SIGNS: Readonly<Record<NewsSign, (size: number) => Markup>> = {
  storm: weaponIcon,
  nova: eliminationIcon,
  raid: (size) => captureIcon(size),
  crust: (size) => bcatIcon('IND', size),
  people: (size) => bcatIcon('FARM', size),
  mood: (size) => bcatIcon('MORALE', size),
  science: (size) => bcatIcon('SCI', size),
  money: (size) => bcatIcon('ECON', size),
};

export function notifyIcon(kind: string, data: NewsData = {}, size = SIZE): Markup {
  const sign = data.sign && Object.hasOwn(SIGNS, data.sign) && SIGNS[data.sign];
  if (sign) return sign(size);
  return Object.hasOwn(NEWS_ICONS, kind) ? NEWS_ICONS[kind](size, data) : bcatIcon('ECON', size);
}

export function researchIcon(item: Pictured | null | undefined, size = SIZE): Markup {
  if (item?.type === 'building') return bcatIcon(item.cat ?? buildingOf(item.id)?.cat, size);
  if (item?.type === 'hull') return shipIcon(item.id, false, size);
  if (item?.type === 'engine') return engineIcon(size);
  if (item?.type === 'armor') return armorIcon(size);
  if (item?.type === 'weapon') return weaponIcon(size);
  return bcatIcon('SCI', size);
}

export function queueIcon(colony: Colony, size = JOB_SIZE): Markup {
  const { queue: job, ownerId } = colony;
  if (!job) return NO_MARKUP;
  if (job.kind === 'building') return значокПостройки(buildingOf(job.refId), size);
  if (job.kind === 'houses') return bcatIcon('FARM', size);
  if (job.kind === 'trade') return bcatIcon('ECON', size);
  if (job.kind === 'clone') return bcatIcon('SCI', size);
  if (job.kind === 'terra') return значокПланетыХолст(getStar(colony.starId), size);
  // The design may be gone since the order; what is being built is in the job's own copy.
  const designs = getPlayer(ownerId)?.blueprints;
  const design = designs?.find(({ id }) => id === job.blueprintId) ?? job.blueprintSnapshot;
  return design ? shipIcon(design.hullId, job.kind === 'colonizer' || design.colonizer, size) : NO_MARKUP;
}

export function значокПостройки(building: BuildingType | null | undefined, size = SIZE): Markup {
  if (!building) return bcatIcon('FARM', size);
  return building.id === DEFENCE_LASERS ? satelliteIcon(size) : bcatIcon(building.cat, size);
}

function hullIn(data: NewsData): number | undefined {
  return data.hullId == null ? undefined : Number(data.hullId);
}
