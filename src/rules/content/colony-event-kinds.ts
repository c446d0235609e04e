/** What may befall a colony in a year. They are tried in this order. */
import type { ColonyEvent } from './rows';

/** Content colonies do not strike; the angrier, the likelier. */
const STRIKE_MORALE = 45;

/**
 * Each apply changes the colony in place. It returns nothing when the event took its usual course,
 * or a text key when there was something else to tell.
 */
export const COLONY_EVENTS: readonly ColonyEvent[] = [
  {
    id: 'ore',
    good: true,
    chance: 0.006,
    name: 'НАЙДЕНО МЕСТОРОЖДЕНИЕ',
    text: 'геологи нашли богатую жилу',
    apply: (colony) => {
      colony.oreBonus = (colony.oreBonus || 0) + 0.1;
    },
  },
  {
    id: 'boom',
    good: true,
    chance: 0.005,
    name: 'ДЕМОГРАФИЧЕСКИЙ ВСПЛЕСК',
    text: 'приток переселенцев',
    apply: (colony, { colonyPopCap }) => {
      // At or above the cap the colony is left as it was and only the key is returned.
      if (colony.pop >= colonyPopCap(colony)) return 'event.boomNoRoom';
      colony.pop++;
    },
  },
  {
    id: 'fest',
    good: true,
    chance: 0.006,
    name: 'ПРАЗДНЕСТВА',
    text: 'настроение колонии взлетело',
    apply: (colony, { changeMorale }) => {
      changeMorale(colony, 15);
    },
  },
  {
    id: 'plague',
    good: false,
    chance: 0.004,
    name: 'ЭПИДЕМИЯ',
    text: 'болезнь выкосила часть жителей',
    apply: (colony, { changeMorale, trimAllocToPop }) => {
      // The last inhabitant survives, so an epidemic cannot empty a colony.
      colony.pop = Math.max(1, colony.pop - 1);
      // Must follow the loss, so that jobs are fitted to the new population.
      trimAllocToPop(colony);
      changeMorale(colony, -10);
    },
  },
  {
    id: 'strike',
    good: false,
    chance: 0.004,
    name: 'ЗАБАСТОВКА',
    text: 'производство встало на год',
    когда: (colony) => (colony.morale || 0) < STRIKE_MORALE,
    // Grows as morale falls: 2 at a morale of 30, 3 at 15, and 4 at 0. The outer bound keeps it at
    // 4 for negative morale.
    чаще: (colony) => 1 + Math.min(STRIKE_MORALE, Math.max(0, STRIKE_MORALE - (colony.morale || 0))) / 15,
    apply: (colony) => {
      // Years add up, so a strike during another one prolongs it.
      colony.strikeYears = (colony.strikeYears || 0) + 1;
    },
  },
  {
    id: 'quake',
    good: false,
    chance: 0.003,
    name: 'ЗЕМЛЕТРЯСЕНИЕ',
    text: 'стройка отброшена, часть работ пропала',
    apply: (colony, { changeMorale }) => {
      // Kept from before the halving, to tell below whether any work was lost. A stock of 9 falls
      // to 5, while 1 rounds back to 1 and loses nothing.
      const done = colony.stock || 0;
      if (!colony.queue?.ускорено) colony.stock = Math.round(done / 2);
      changeMorale(colony, -6);
      return colony.queue && colony.stock < done ? undefined : 'event.quakeSpared';
    },
  },
];
