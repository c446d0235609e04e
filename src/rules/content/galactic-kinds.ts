/** Kinds of galactic events, and the relations two powers can have. */
import type { DiplomaticState, DiploStateId, GalacticEventType } from './rows';

/**
 * The Record type demands an entry for each id, but it does not check that an entry's own `id`
 * equals its key; keep the two alike by hand.
 */
export const GALACTIC_EVENTS: Readonly<Record<GalacticEventType['id'], GalacticEventType>> = {
  supernova: {
    id: 'supernova',
    name: 'СВЕРХНОВАЯ',
    icon: '💥',
    color: '#ffb04d',
    years: [6, 10],
    warn: 'Светило нестабильно — взрыв неизбежен',
  },
  ionstorm: {
    id: 'ionstorm',
    name: 'ИОННЫЙ ШТОРМ',
    icon: '⚡',
    color: '#7fd8ff',
    years: [12, 22],
    warn: 'Фронт заряженной плазмы накрыл сектор',
  },
  refugees: {
    id: 'refugees',
    name: 'ВОЛНА БЕЖЕНЦЕВ',
    icon: '🚶',
    color: '#c792ff',
    years: [8, 14],
    warn: 'Караваны беженцев ищут, где осесть',
  },
};

export const DIPLO_STATES: Readonly<Record<DiploStateId, DiplomaticState>> = {
  war: { id: 'war', name: 'ВОЙНА', icon: '⚔', color: '#ff5f6b' },
  peace: { id: 'peace', name: 'МИР', icon: '🕊', color: '#6fe08a' },
};

/**
 * Takes any string and gives undefined for an unknown kind. The own-property check also turns away
 * names inherited from Object.prototype, such as "toString".
 */
export function galacticEventDef(kind: string): GalacticEventType | undefined {
  return Object.hasOwn(GALACTIC_EVENTS, kind) ? GALACTIC_EVENTS[kind as GalacticEventType['id']] : undefined;
}
