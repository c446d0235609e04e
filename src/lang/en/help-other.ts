/*
 * Holds English manual pages on money and on the wider running of a game: races, saves, news,
 * rivals, difficulty and first steps. Two exported constants group the pages by number under a
 * heading, and nothing is computed or changed at run time. Pages lean on each other through words
 * rather than code: some quote another page's title, others spell out menu paths and button
 * labels. The compiler cannot check such mentions, so renaming a page or a button leaves the old
 * name in the text until it is searched for and replaced by hand.
 */
import type { ManualGroup } from '../manual-pages';

/**
 * The table on page 17 follows one formula: 1.5% times the colonies beyond the first, capped at
 * 25%. Eight colonies give 7 × 1.5 = 10.5%, or ₡21 of ₡200; nine give 12%, or ₡24 of the same
 * ₡200, hence the ₡3 in the example. Seventeen reach 24%, and eighteen would reach 25.5%, so the
 * cap begins there. Altering the rate or cap means redoing the table, the example and the closing
 * remark about 18 colonies. Page 55 calls page 17 the neighbouring section, which holds while no
 * number between them is added. Its FINISH NOW minimum lifts 6 missing units from ₡18 to ₡20; 7
 * cost ₡21.
 */
export const EN_HELP_ECONOMY: ManualGroup = {
  name: 'ECONOMY',
  pages: {
    17: {
      title: 'GOVERNING THE REALM — THE PRICE OF SIZE',
      body: `
Every colony beyond the first takes 1.5% of the whole realm’s income for administration. It never takes more than 25%.

1 colony — 0%
4 colonies — 4.5%
8 colonies — 10.5%
12 colonies — 16.5%
16 colonies — 22.5%
18 and more — 25%

The share stands in the top bar beside the number of colonies.

<b>What it is for.</b> Without such a price the right answer is always the same: grab everything. This way you have a choice, many worlds or a few developed ones.

<b>Example.</b> Your 8 colonies earn ₡200 a year, and ₡21 of it goes on administration. With the 9th the share grows to 12%, and the same money is charged ₡24. So a new world pays for itself once it brings in more than ₡3. A rich one does so quickly, a poor one takes its time.

<b>What else follows.</b> After 18 colonies conquest pays again: it can’t get any worse. And the larger the realm, the more you need doctrines and buildings that multiply income.`,
    },
    55: {
      title: 'MONEY: WHERE IT COMES FROM AND WHERE IT GOES',
      body: `
<b>It comes in two ways.</b> The first is the tax people pay; a SPACEPORT, a GALACTIC BANK, the GALANET and trade levels add to it. The second is revenue from production: a colony that is building nothing sells its work at ₡0.12 a unit. The GALACTIC EXCHANGE and the ORBITAL FAIR raise that price.

<b>It goes in three.</b> Laying down buildings and ships, at once. Upkeep of the fleet and of the colonies themselves, every year. Administration, a share of income that grows with the number of worlds; the neighbouring section is about it.

<b>What a colony itself costs.</b> Every year, 0.3% of the price of each of its buildings, and ₡0.04 for every million people and for every research point. While the tax comes in you don’t notice it. But a small world full of expensive buildings may run at a loss.

<b>Has your income suddenly dropped?</b> It is usually one of three things: a colony has begun to build and no longer sells its production, morale has sagged, or the fleet has grown and asks for more.

<b>Money can buy time.</b> The construction card has a FINISH NOW button: ₡3 for every missing unit of production, but no less than ₡20. It does not shorten the minimum building time. Expensive? Yes. But a LASER GRID that is ready when the enemy comes is worth any price.

<b>A full treasury is no wealth.</b> It does not grow by itself, and pirates will carry off a quarter of it. Money works once it has become a factory, a ship or a colony.`,
    },
  },
};

/**
 * Order inside page 51 has meaning. "The last three" refers to ENG, ANA and ZEA, so a path added
 * below them would break that sentence, and the first path in a race's list is the one it calls
 * its own. Page 42 sends readers to page 51 by title, and page 53 to page 47, so retitle both ends
 * together. Page 42's eight races are the two open ones plus six to be earned. On page 50, 23% and
 * 14% leave 63% for development in quiet years. On page 52, a rival economy worth 100 on MEDIUM
 * yields 60 on EASY and 135 on HARD.
 */
export const EN_HELP_OTHER: ManualGroup = {
  name: 'OTHER',
  pages: {
    42: {
      title: 'RACES AND SPECIALISATIONS',
      body: `
Before a game you make two choices: a race and a development path. There are 8 of each.

<b>The race</b> brings an innate trait, its own ships, its own weapon and a gift at the start. <b>The path</b> is the leaning of your realm: towards factories, science or war.

HUMANS and KROGGAN are open from the start. The others have to be earned:
• ZEVRANS: win any game;
• NOCTIDS: win with at least 5 worlds and without losing a single one;
• AQUARIDS: win with 5 worlds and without ever declaring war first;
• HARUND: have ₡8000 in the treasury;
• SYLPHS: raise theory to level 40;
• VEX: gather 4 relics of the ancients in one game.

In a network game all of them are open.

All the figures are in "RACES AND DEVELOPMENT PATHS". You can see your rivals’ paths in ☰ → SCORE.`,
    },
    47: {
      title: 'SLOTS AND THE CHRONICLE',
      body: `
There are 3 slots for your games. LOAD GAME in the main menu shows what each of them holds: the year, the emblem of the power and the number of colonies. Tap a slot to go on with its game; a new game takes a free one, and if there is none it asks first. The cross on the LOAD GAME page erases a game you no longer need.

The game is saved by itself every year, so you can close the game at any moment.

<b>The chronicle.</b> Every 5 years the game writes down how each race is doing. ☰ → SCORE makes a chart of it: score, colonies, population, fleet, science. Look there when you feel you are falling behind: often a rival has simply built earlier what you are finishing now.`,
    },
    48: {
      title: 'IF THE NEWS GETS IN THE WAY',
      body: `
The card at the end of a year is handy while little happens. When you have had enough of it, tap "stop showing these cards" on the card itself.

The news waits for you. It goes onto a pile, ✉, in the corner of the map beside the event badges, and the number on it says how much has gathered. Tap it: a card shows the latest dozen, and the pile is empty. And ☰ → EVENT LOG keeps the latest events, small ones too.

You can bring the cards back on a card from the pile, or in SETTINGS → GAME.

The most important news, such as the fall of a power, is shown on a card in any case.`,
    },
    50: {
      title: 'HOW RIVALS THINK',
      body: `
Your rivals play by your rules. They pay the same prices, build from the same parts, wait the same years and go hungry too if they forget about farms.

<b>Their budget</b> is divided between fleet upkeep, new ships and development. In quiet years that makes 23%, 14% and all the rest. The military and the zealots spend more on the fleet, scientists and peacekeepers less. When war breaks out, everybody’s fleet gets a larger share.

<b>They remember.</b> If they broke their teeth on your defences, next time they come stronger or choose another target. It takes them 120 years to forget such a defeat. So one attack well beaten off buys you a long peace.

<b>They can count.</b> A fleet they can’t afford is sold off, weakest ships first, but ships with commanders are kept to the last. They send convoys to their hungry worlds, just as you do.

What they will not do is drop everything to take revenge on you in person: they attack whoever is weaker and closer. Don’t be that one.`,
    },
    51: {
      title: 'RACES AND DEVELOPMENT PATHS',
      body: `
<b>The path</b> changes three things: production, science and combat.
• UNI, universal: everything as usual.
• MIL, military: +25% combat, −15% science and production.
• SCI, scientific: +40% science, −15% production and combat.
• IND, industrial: +40% production, −15% science and combat.
• PAX, peacekeepers: +20% production and science, −40% combat.
• ENG, engineering: +25% production and +15% combat, −30% science.
• ANA, analysts: +25% science and +15% combat, −30% production.
• ZEA, zealots: +45% combat, −25% production and science.

The last three give up one thing entirely for another. They are harder to play, but nobody does their own job better.

<b>Who can take which.</b> Humans have 5 paths open, every other race 3. The first is the one the race calls its own:
• HUMANS: UNI, IND, SCI, MIL, PAX;
• KROGGAN: IND, ENG, UNI;
• ZEVRANS: ZEA, MIL, ENG;
• SYLPHS: SCI, ANA, PAX;
• AQUARIDS: PAX, SCI, UNI;
• NOCTIDS: MIL, ENG, ZEA;
• VEX: ANA, SCI, ENG;
• HARUND: ENG, IND, UNI.

<b>The race’s trait</b> acts on everything else:
• HUMANS: +10% morale growth and +1 to the population cap, −6% ship hull;
• KROGGAN: ships 12% cheaper, −8% income;
• ZEVRANS: +15% ship hull, −5% income;
• SYLPHS: +18% speed and range, −10% ship hull;
• AQUARIDS: +18% food and +1 to the population cap, −12% defence;
• NOCTIDS: +30% defence, −10% speed;
• VEX: projects 12% cheaper, −12% morale growth;
• HARUND: +20% income, −8% ship hull, projects 5% dearer.

The selection screen puts the same traits in words: there it matters more how a race plays.

<b>At the start</b> each gets something of its own:
• HUMANS: another 2 million people and ₡60;
• KROGGAN: ₡170;
• ZEVRANS: 3 frigates;
• SYLPHS: 3 scouts and a neighbourhood already charted;
• AQUARIDS: a second coloniser, but ₡40 less in the treasury;
• NOCTIDS: a LASER GRID in the capital and ₡60;
• VEX: 2 finished projects;
• HARUND: ₡250.

The colour and emblem of your race stay with you on the map to the end of the game.

Your first time? Take humans and the universal path: they forgive mistakes.`,
    },
    52: {
      title: 'DIFFICULTY',
      body: `
Difficulty does not touch you. It changes your rivals: their economy, their strength in battle and their taste for attacking. Their rules are still yours.

On EASY their economy yields 60% of the usual and their ships hit at 70%. On MEDIUM you are even. On HARD their economy is 35% stronger and their ships 25%, and they attack far more readily.

It also changes your <b>head start</b>, the years in which rivals won’t declare war on you:
• EASY: 150 years;
• MEDIUM: 85 years;
• HARD: 45 years.

The head start ends quietly, in an ordinary year. By then something at least should stand on your border. Pirates have never heard of head starts.

On the same screen, when you set up a new game, you choose the size of the galaxy and the number of rivals. A cramped map with three neighbours can be harder than a huge one with tough ones: you will have to fight sooner.

<b>To play against people</b>, open NETWORK GAME in the main menu. Create a game and give your friends its code, or find somebody else’s in the list. Bots can take the free seats.`,
    },
    53: {
      title: 'SAVING, SCORE, HALL OF FAME',
      body: `
The game saves itself. If you want to be sure, use ☰ → SAVE. The LOAD GAME button in the main menu takes you back to your game; how to keep several at once is told in "SLOTS AND THE CHRONICLE".

Saves live on this device. If you are changing your phone or clearing your browser, put them into a file first: LOAD GAME → SAVE TO A FILE. In the new place, begin any game so that LOAD GAME appears in the menu, and tap LOAD FROM A FILE there.

<b>SCORE</b> in the ☰ menu lists all powers in order, the goal of the game and a chronicle of events.

<b>The HALL OF FAME</b> keeps finished games, won or lost, and your achievements, the tasks that open new races.

Music, vibration and animation can be switched off in SETTINGS: the first two under SOUND, motion under GAME. The language is chosen under INTERFACE.`,
    },
    54: {
      title: 'WHERE TO BEGIN',
      body: `
In short, for your first game:

1. Build an AUTO FACTORY first, then FARMS and a 3D THEATRE.
2. Scouts should fly, not stand still.
3. Keep the tax between 20% and 40% and an eye on morale.
4. Always have a practice project running and another in the queue.
5. Order a second coloniser early: the good stars are gone within the first century.
6. Put up defences on the border before you see a foreign fleet. Afterwards is too late.`,
    },
  },
};
