/*
 * Provides the English manual pages on research, from splitting points between theory and practice
 * to the lasting choice of doctrines. A single exported constant holds them, keyed by consecutive
 * numbers, so enumerating the pages gives the reading order in which later ones build on earlier
 * terms: RP, theory level and field are introduced before bias and doctrines use them. The text is
 * fixed when the module loads, with no lookup of live game values. Levels, years and percentages
 * therefore have to be kept in step with the rules by hand, including where two pages depend on
 * the same level.
 */
import type { ManualGroup } from '../manual-pages';

/**
 * Priorities on page 21 are shares: physics at ×2 with four fields at ×1 gets 2 of 6 parts, the
 * others 1 each. On page 23, a 60 RP project takes three years even at 60 RP a year, because of
 * the minimum. Page 24's ten-year trick works because it ends before the 12-year price, with a
 * gain of 10%. Page 25 lists path doctrines by tier, so bullet order tells the level; the military
 * list has four entries because BEAM SCHOOL and MISSILE DOCTRINE share level 15. "The other way
 * round" needs the beam bullet directly above it: +35% missile, −15% laser damage.
 */
export const EN_HELP_SCIENCE: ManualGroup = {
  name: 'SCIENCE',
  pages: {
    20: {
      title: 'THE TWO HALVES OF SCIENCE',
      body: `
The scientists in your colonies earn research points, RP: a million of them make 1 a year, and laboratories and universities add to it. The slider in the SCIENCE panel divides them in two.

<b>Theory</b> raises the general level of your race. It builds nothing by itself, but it decides what is open to you at all.

<b>Practice</b> turns what is open into something finished: study the LASER GRID and you can build it.

One is no good without the other. Theory without practice is a shelf of plans that nobody carries out. Practice without theory soon hits the ceiling.

Start half and half. If much is open and little is studied, move towards practice; if there is nothing left to study, towards theory.`,
    },
    21: {
      title: 'THE "THEORY" TAB',
      body: `
The next level takes two things: theory points, and fields of science that are far enough along. There are five fields: physics, chemistry, computers, biology and sociology. If one of them lags behind, the game names it.

<b>Priority.</b> The button beside a field switches between OFF, ×1 and ×2. It is a share, not a speed: give physics ×2 and the others get less. A handy trick: ×2 for the field that holds up the level, ×1 for all the rest.

<b>Every level costs more than the last</b>, and every level has its year before which it won’t open, however many scientists you seat. The 5th opens no earlier than 2515, the 25th in 2646, the last one, the 63rd, in 3203. The panel shows how long you have to wait.

While a level waits for its year, your points are not lost: they flow into practice. That is the best time to catch up on everything you put off.`,
    },
    22: {
      title: 'WHAT THE SCIENCES THEMSELVES GIVE',
      body: `
The fields are good for more than levels. From its second level each gives your whole realm a lasting bonus, and it grows with every further one:
• <b>physics</b>: fleet speed and range, 4% a level;
• <b>chemistry</b>: production, 2.5%;
• <b>computers</b>: the output of scientists, 2.5%;
• <b>biology</b>: food, and growth with it, 2.5%;
• <b>sociology</b>: income, 2%, and morale grows faster.

The bonus works on all worlds at once, so the larger the realm, the more every percent is worth.

If no field is holding your theory up, set priorities by need: physics before a war on a distant border, biology when you are hungry.`,
    },
    23: {
      title: 'THE "PRACTICE" TAB',
      body: `
One project runs at a time, and it gets all the practice points. <b>With nothing chosen, they are lost.</b> So use the queue: it has 5 places, the running project included.

A finished project appears at once where you need it: a building in the build list; a hull, an engine, armour or a weapon at the shipyard. The first projects cost about 60 RP, the last ones more than 5000. Even a trifle can’t be studied in less than 3 years.

<b>Weapons</b> are best compared not by power but by the damage a unit of space gives, rate of fire included. LASER: 0.2, HVY ION: 0.75, PLASMA: 1.14, PULSAR: 3.75. That holds everywhere but at a colony guarded by ships: there many light guns often beat a few heavy ones. And look at the weight: the frame carries only a few heavy guns. Lasers and missiles are not steps but two roads: doctrines strengthen one at the other’s expense, so it is better to choose.

<b>Your race’s own weapon.</b> Every people has a line of two generations that others lack:
• HUMANS: ADAPTIVE GUN and LINKED SALVO; hits harder with every round.
• KROGGAN: ORE BREAKER and DEEP ORE BREAKER; bursts into fragments that hit other ships too.
• ZEVRANS: CLAN SPEAR and SPEAR OF THE FIRST STAR; ignores half the armour.
• SYLPHS: WIND SICKLE and WINDFALL; fires before the battle begins.
• AQUARIDS: SPORE THROWER and BLOOM OF THE DEEP; goes on eating a ship from inside for several rounds.
• NOCTIDS: BARRAGE GUN and WALL OF FIRE; shoots missiles down at a guarded colony, elsewhere hits the target’s neighbour too.
• VEX: CALCULUS BEAM and FINAL VERDICT; picks the most battered target and finishes it off.
• HARUND: EXACTOR and DEBT DISCHARGE; eats away armour with every hit.

<b>Hulls.</b> MICRO, SMALL and COLONISER are there from the start. The others come with theory levels: RAIDER at 9, MEDIUM at 15, DESTROYER at 23, LARGE at 32, GIANT at 46, DREADNOUGHT at 58. The last one holds 1600 units of parts, 32 times as much as MICRO.

For every new hull the shipyard offers a stock blueprint by itself. The list of blueprints can be sorted by attack, hull or speed and filtered by weapon.`,
    },
    24: {
      title: 'BIAS: THE PRICE AND THE GAIN',
      body: `
You can throw everything into one half of science. Sometimes that is right, but not for long.

<b>The gain.</b> If one side gets less than 15% of the points, the other speeds up, by 1% for every year, until it reaches 15%.

<b>The price</b> comes after 12 years. Neglect theory, and the fields begin to lose levels, and with them their bonuses and the way to the next theory level. Neglect practice, and what you have gathered for the current project melts away. On top of that, all science weakens by 1% a year, down to a loss of 25%.

The panel warns you and shows how many years are left. A trick for the patient: press one way for ten years, then bring the slider back for one, and the count starts again.

The decline stops as soon as you even things out, but what was lost has to be earned anew.`,
    },
    25: {
      title: 'DOCTRINES',
      body: `
At theory levels 5, 15 and 30 your realm decides what it wants to be. Each time you take one doctrine, <u>for ever</u>, and each has its price.

<b>At level 5</b> these are open to all:
• INDUSTRIAL SYNTHESIS: +20% production, −10% science;
• XENOBIOLOGY: +10% food and +1 to the population cap, −10% production;
• ORBITAL DEFENCE: +40% colony defence, −10% fleet speed.

<b>At level 15:</b>
• ORBITAL LOGISTICS: +30% fleet speed and range, −15% defence;
• DEEP LEARNING: +25% science, −15% production;
• TRADE FEDERATION: +30% income, −20% defence.

<b>At level 30:</b>
• TERRAFORMING: +20% food and +2 to the population cap, −15% production;
• QUANTUM SHIPYARDS: ships 30% cheaper, −10% to their damage;
• PLANETARY SHIELDS: +70% defence, −15% income.

Four of the paths also have doctrines of their own at each tier, listed here in the order of the levels.

<b>Military:</b>
• STRIKE PROTOCOLS: +18% ship damage, −8% ship hull;
• BEAM SCHOOL: +35% laser damage, −15% missile damage;
• MISSILE DOCTRINE: the other way round; take the school whose guns you already carry;
• TOTAL MOBILISATION: +28% damage, −22% morale growth.

<b>Scientific:</b>
• OPEN LABORATORIES: +22% science, −15% income;
• QUANTUM COMPUTING: projects 30% cheaper, −12% production;
• AI SINGULARITY: +45% science, −20% morale growth.

<b>Industrial:</b>
• ASSEMBLY LINE: ships 22% cheaper, −12% to their hull;
• HEAVY SHIPYARDS: +28% ship hull, −20% ship speed;
• FULL AUTOMATION: +32% production, −25% science.

<b>Universal:</b>
• FLEXIBLE PLANNING: +9% production, science and income, −12% morale growth;
• UNIFIED COMMAND: +18% morale growth and +12% income, −12% science;
• COLONIAL CHARTER: +2 to the population cap and +15% income, −15% ship damage.

Choose for what you do most, not for what you lack. A bonus to your strong side weighs more.

The choice waits in SCIENCE → DOCTRINES, and a news card reminds you. There is no hurry, but every year without a doctrine is a year without its bonus. Your rivals choose by their own leaning.`,
    },
  },
};
