/*
 * Supplies English manual text about the map and the late-game swarm as constant data, with no
 * functions or state. Each exported group pairs a name with pages keyed by number, and each page
 * holds a title and a body. The annotation makes the compiler check both literals against the
 * shared ManualGroup shape, while the type-only import is erased and adds no runtime dependency.
 * Bodies are template literals without substitutions, so prices, percentages and years are typed
 * text: a change to a game rule reaches the player here only if the sentence is edited too.
 */
import type { ManualGroup } from '../manual-pages';

/**
 * JavaScript lists integer keys in ascending order, so page 56 follows 41 when these pages are
 * enumerated, wherever it stands in the literal. Some facts are told twice: pages 41 and 56 both
 * say nebulae double the chance of an artefact, and page 40 relies on the wealth grades of page
 * 39, where a usual harvest of 100 becomes 130 in a RICH system and 75 in a POOR one. Change such
 * pairs together. The belt factor of 0.67 on page 56 makes a defence of 300 count as 201. Page 40
 * names HUMANS beside ₡198 because races can pay different ship prices.
 */
export const EN_HELP_GALAXY: ManualGroup = {
  name: 'GALAXY',
  pages: {
    38: {
      title: 'SCOUTING AND THE FOG OF WAR',
      body: `
The names of the stars are visible from the first year, but what is inside only where your colonies or ships are near: they see 29 light years around. The target of a flight is known from the moment you send the ships. Once seen, it is never forgotten.

<b>A scout pays for itself before anything else does.</b> It finds rich worlds while they are still free, runs into finds and introduces you to your neighbours: without a meeting there are no treaties and no trader’s discounts.

The card of a foreign system shows the ships in orbit, those that have left and those on their way, with the years until they arrive. If your own world is among the targets, the line turns red. From afar, population and defence are rough; post a ship there and the figures become exact.

A ship left at a star does something else for you: in 4 years it surveys the crust.`,
    },
    39: {
      title: 'WHAT SYSTEMS THERE ARE',
      body: `
Every star has a spectral class, planets and a grade of wealth. The class is its colour and looks, from blue giants to red dwarfs. It makes no difference to the life of a colony.

<b>The main world</b> decides what is mined here and what the world is called to be.

<b>Wealth</b> matters most:
• RICH: harvest, production and extraction 30% higher, and room for more people;
• STANDARD: everything as usual;
• POOR: harvest and production 25% lower, and fewer people.

Take rich systems first, even if they are farther away: the difference adds up every year. A poor one is not a verdict, since terraforming raises its grade.`,
    },
    40: {
      title: 'COLONISATION',
      body: `
<u>Only</u> a coloniser can found a new colony, and only at a star that belongs to nobody. You have one from the start, and the shipyard builds more: HUMANS pay ₡198 for it.

Send it to a star. When it arrives you get a message, and a gold ring starts spinning around the system on the map. Open the card and tap COLONISE. There is no hurry, the ship will wait. But an empty star isn’t yours: a rival with a coloniser of his own won’t wait for you. Your warships in orbit stop him only if you are at war.

<b>Where to go.</b> Look at wealth first, then at the world’s trait, then at the neighbours. One rich system with fertile valleys beats three poor ones next door. A world on a lane is easy to reach and to defend, but a foreign fleet will come to it first too.

A new colony is small: 4 million people and not a single building. In its first years it asks for more than it gives. Check the food, lay down FARMS or an AUTO FACTORY, and count on it again in twenty years or so.

The ship is used up: it is the first houses.`,
    },
    41: {
      title: 'ARTEFACTS',
      body: `
In 22% of systems lies a legacy of the ancients, and inside nebulae it is found twice as often. An artefact nobody has taken is marked by a gold ring.

It goes to whoever’s ship arrives first, but it only starts working once the finder has founded a colony there. So when you find one, bring settlers before the place is taken.

<b>To your whole realm:</b>
• HYPER: all ships 50% faster;
• ARMOUR: armour 50% stronger;
• ATTACK: weapons 50% more powerful.

Two of the same kind don’t add up.

<b>To their own colony:</b>
• COIN: ₡8 every year;
• LORE: 6 RP every year;
• ATAN: growth 15% faster;
• SPH: twice the population cap;
• MORALE: morale is always full;
• SPHERE: 150 defence;
• MEMORY: crews in orbit gain experience.

A conqueror does not inherit an artefact’s power. But in the RELICS mode only the owner of the world counts, so they are worth taking.

All your finds are collected in SCIENCE → ARTEFACTS.`,
    },
    56: {
      title: 'GALACTIC WEATHER',
      body: `
Besides events that pass, the galaxy has places that have always been the way they are. They never cover a capital. The system card tells you if a star lies inside one.

<b>Nebulae</b> are violet, teal and ochre clouds. Ships cross them at 60% of their usual speed. But a fleet standing inside can’t be seen from outside: neither yours by your neighbour, nor his by you. A nebula is a good place for an ambush, and pirates know it: their lairs are 3 times as common there. Artefacts are 2 times as common.

<b>Ion belts</b> wear down hulls. In flight a ship loses 6% of its hull a year, in orbit inside a belt 2%. It never falls below 15%: a belt cripples, but does not kill. Whoever waits for you behind it will, so go round belts before a battle.

The defence of a colony inside a belt counts as 0.67, but then the attacker arrives battered too.

Belts creep, 1–2 map units every year, steering around storms and nebulae. In a hundred years a quiet colony may find itself inside one.`,
    },
  },
};

/**
 * The order of the conditions carries the rule. Before year 1500 nothing opens the rift; from then
 * on either reason suffices, and year 2000 needs none. With five powers in year 1600, a last fight
 * in 1535 opens it after 65 years of quiet, but one in 1560 does not, since only 40 have passed. A
 * wave is measured against the middle fleet: with fleets of 20, 50 and 80, scrapping the 20 still
 * leaves 50 as the measure. Closing has two steps in fixed order, the whole swarm first and then
 * two warships at one of the three stars, so keep First and Then in the text.
 */
export const EN_HELP_WAR: ManualGroup = {
  name: 'WAR',
  pages: {
    44: {
      title: 'THE SWARM FROM THE RIFT',
      body: `
The ancients did not leave the galaxy out of boredom. What they fled from returns when the powers stop fighting and the map freezes.

<b>When.</b> Never before year 1500 of the game. After that any reason will do: no more than 3 powers are left and all are at peace, or the powers have not fought each other for 60 years. In year 2000 of the game the rift opens in any case.

<b>Where.</b> At the edge of the map, far from colonies. The rift takes up 3 stars, with torn violet rings spinning around them.

<b>What the swarm does.</b> It devours people and razes buildings. It captures no colonies, takes no money, does not negotiate and has no place in the standings. It strikes everyone, not just you.

<b>The strength of a wave</b> follows the fleets of the living powers: a little more than the middle one has. A new wave comes every 25 years. So disbanding your ships and sitting it out won’t work: your neighbours set the measure for you.

<b>How to close the rift.</b> First destroy the whole swarm, to the last ship. Then post at least 2 warships at one of the rift’s stars. There is a task for it. And by the way: while the swarm is abroad, your rivals agree to peace more readily.`,
    },
  },
};
