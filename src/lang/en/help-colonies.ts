/*
 * Supplies the English text of the manual pages about running a colony, from food, morale and
 * taxes to traits, specialisations, defence and buildings. It is one constant object with no
 * logic: a group name plus a map from page number to a title and a body. The bodies are multi-line
 * template strings that carry their own bold and underline tags, bullets and blank lines, so
 * layout and wording travel together. The import is type-only and is erased when compiled, so
 * loading this text does not load the manual module at run time.
 */
import type { ManualGroup } from '../manual-pages';

/**
 * Figures in the bodies are typed by hand, with no placeholders, so they stay as written when a
 * game rule changes. Several recur: the 20% and 8 levels of HOUSING on pages 6 and 9, the ore vein
 * and seismic bonuses on 12 and 13, the MINING WORLD bonus on 13 and 15. Change them together.
 * Worked examples must follow too: on page 18, 10 million people give 10 × 3.2 = 32, plus 40 and
 * 40 makes 112 defence, hence 112 × 3 = 336 hull and 112 × 0.6 = 67.2, shown as 67 damage.
 */
export const EN_HELP_COLONIES: ManualGroup = {
  name: 'COLONIES',
  pages: {
    6: {
      title: 'POPULATION, FOOD AND GROWTH',
      body: `
Everything in a colony is done by people, so see to it first that they eat. The sliders on the WORLD tab split them into farmers, workers and scientists (and miners, where there is something to dig). Anyone left without work eats and gives nothing.

<b>How much food you need.</b> A million people eat 1 unit a year, a million farmers grow 2. So without buildings, half the people feed the colony. Every point of "farmer bonus" from a building adds 12% to the harvest: put up FARMS and one farmer can go to the factory. Rich systems yield more, poor ones less.

<b>Growth.</b> The surplus piles up in the store. Once it is enough for another settler, the population grows by a million and the store is spent. There is a time limit as well: a world of 4 million gains no more than one every 11 years, a world of 12 one every 13. A new colony grows for the first time as soon as there is food enough. The store holds 1.6 such portions and the rest spoils, so a mountain of grain won’t speed anything up. Let the spare farmers go.

<b>The population won’t grow?</b> There are three possible reasons: no surplus of food, the time is not up yet, or the colony has reached its cap. Check them in that order.

<b>Famine.</b> When the store is deep in the red, a million people die and morale drops. The panel warns you in time: "Famine in ~5 yrs".

<b>Food convoys</b> carry the surplus of your well-fed worlds to the hungry ones by themselves; the realm has no common granary. The treasury pays: ₡9 a unit, plus a charge for the distance. To a neighbour 25 light years away that makes ₡19 a unit, to a world at 100 it is already ₡50. At least 25% of the cargo is lost on the way, and more the farther it goes. A convoy will save you in a bad year, but feeding a colony by convoy for ever is an expensive pleasure. Stop them, or allow more than 3 at a time, in ☰ → ECONOMY.

<b>The population cap</b> depends on the wealth of the system: 8–10 million in a poor one, 10–12 in a standard one, 12–14 in a rich one. It is raised by HOUSING (every level adds 20% of the original cap, and there are 8 levels), terraforming, cloning, a BIOSPHERE, the BREADBASKET specialisation and some doctrines. People beyond the cap eat 1.6 times as much and grumble.`,
    },
    7: {
      title: 'MORALE — THE GREAT HIDDEN MULTIPLIER',
      body: `
Happy people work better. Morale multiplies a colony’s production, science and tax: ×0.7 at 0%, ×1.0 at 50%, ×1.3 at 100%. A cheerful world gives almost twice as much as a sullen one, and no building can match that. A colony that pays ₡10 of tax at 50% morale will pay ₡13 at full. The present multiplier stands in the colony panel as "Production efficiency".

<b>What raises it:</b> time itself, a little every year, and the buildings of the MORALE section, from the 3D THEATRE to the WISH ENGINE.

<b>What lowers it:</b> tax, hunger, overcrowding and a treasury in the red. Without theatres, a tax of 25% keeps the balance: above it morale creeps down, below it up. With a 3D THEATRE that line rises to 30%, and every further morale building moves it up again.

<b>Below 15% riots begin.</b> Every year there is a 10% chance that the colony loses a million people and the whole year’s work. If it has come to that, drop the tax altogether: a year without money is cheaper than a year without people.`,
    },
    8: {
      title: 'MONEY AND TAXES',
      body: `
Most of your income is tax. It grows with population and rate and is then multiplied by morale: at a rate of 30% and a morale of 50%, a million people pay ₡0.66 a year. So a high rate deceives: the money comes now, while morale melts away over the years, and your whole income with it.

Materials earn as well: what your miners dig beyond your needs, traders buy in ☰ → TRADE. To a young power that may bring more than tax.

<b>Where to set it.</b> In the colony panel for one colony, and the TO ALL COLONIES button copies the rate to the rest. In ☰ → ECONOMY for all of them at once. Most players live between 20% and 40%: lower on young and quiet worlds, higher where theatres stand.

<b>What adds to the tax:</b>
• a SPACEPORT, 12%;
• a GALACTIC BANK, 15%;
• the GALANET, 8%, on top of its science;
• every level of TRADE, 2.5%.

These give a share, not a sum, so build them on your most crowded worlds first.

The GALACTIC EXCHANGE and the ORBITAL FAIR work differently: a colony that is building nothing sells its production, and each of the two adds ₡0.04 to the price of a unit.

<b>Where the money goes.</b> You pay for construction at once, when you order it. You pay for the fleet every year.`,
    },
    9: {
      title: 'PRODUCTION AND THE QUEUE',
      body: `
It is workers who build, not the treasury. You pay once, with the order; after that everything depends on how much the colony produces in a year. A million workers without any buildings make 2.6. No workers, no construction.

<b>What you can order:</b>
• <b>buildings</b>, one of each per colony;
• <b>ships</b>, both warships and colonisers;
• <b>HOUSING</b>: the population cap rises by 20% of the original, and the next settler needs less food; there are 8 levels, each dearer than the last;
• <b>TRADE</b>: more tax, also 8 levels;
• <b>TERRAFORMING</b>: the system becomes one grade richer and the original population cap grows 1.15 times; there are 2 levels, opened by theory level 18 and locked before that;
• <b>CLONING</b>: one more settler at once, from the same theory level.

<b>The queue</b> takes 5 items, the one under construction included. The next one starts by itself. You pay for each when you queue it, and if you remove it you get all the money back, so mistakes cost nothing.

Every job also has a shortest time: even a huge factory will not put up a building in less than 3 years. Ships are the same: a MICRO hull takes at least 3 years, a coloniser 8, a DREADNOUGHT 24. So on developed worlds don’t wait; fill the queue.`,
    },
    12: {
      title: 'WORLD TRAITS',
      body: `
Two worlds that look alike can live very differently: 55% of systems have a trait of their own. Some of them show on the card before you settle, so take a look before you send the coloniser.

<b>The good ones:</b>
• Ore veins: +25% production and +40% extraction;
• Fertile valleys: +25% food;
• Ancient ruins: +25% science;
• Crystal fields: +30% income;
• Low gravity: ships 15% cheaper.

<b>The bad ones:</b>
• Seismic crust: −20% production, but +50% extraction;
• Magnetic storms: −25% defence;
• Dead soil: −25% food;
• Ill repute: −20% morale growth.

<b>Where to look.</b> Ore veins lie on rocky, volcanic and desert planets. Valleys are found on oceanic, rocky and anomalous ones, crystals on frozen, desert and anomalous ones, low gravity on rocky, frozen and desert ones. Quakes threaten volcanic, rocky and toxic worlds, storms threaten giants and anomalous worlds, and dead soil comes with toxic, frozen, volcanic and desert ones. Ruins and ill repute can turn up anywhere.

<b>What lies under the crust is hidden.</b> Veins, crystals, quakes and dead soil are revealed by a ship that has stayed at the star for 4 years, or by the settlers themselves 6 years after founding. A trait never changes, not even with the owner.`,
    },
    13: {
      title: 'RESOURCES AND MINING',
      body: `
Resources are for ships. ⛓ <b>Metal</b> goes into hulls and armour, 💎 <b>crystals</b> into guns, ☁ <b>gas</b> into engines. The heavier the ship, the more it takes: a human FRIGATE is content with 10 metal, 7 crystals and 1 gas, a DREADNOUGHT asks for 126, 78 and 13. A coloniser needs nothing but money.

<b>One world gives one resource</b>, and the kind of planet decides which:
⛓ metal: rocky, volcanic, toxic and metallic worlds, bastions, molten crusts and tide-locked worlds;
💎 crystals: desert, frozen, anomalous, crystalline and terran worlds, jungles and ancient ruins;
☁ gas: oceanic worlds, storm worlds and both kinds of giants.

<b>First comes the survey.</b> Until the crust is known, nobody can dig. A ship in orbit does it in 4 years, the colony’s own geologists in 6. In 18% of systems there is nothing down there, which is better learned before you settle.

⛏ <b>Miners</b> are the fourth slider. The MINES button puts more people there and still leaves enough farmers to feed the world.

<b>A colony’s store</b> holds 40 units of each resource, and the rest is lost. A RESOURCE DEPOT adds 60%, a CARGO TERMINAL 90%, ORBITAL VAULTS 150%; the food store grows as well. DEEP DRILLS give +25% extraction, ORBITAL VAULTS another +15%, the MINING WORLD specialisation +40% and a store twice as large.

<b>The traits of a world</b> change extraction too. Ore veins give +40%, and +25% production on top. A seismic crust gives +50% but takes 20% of production, so such a world is best made a mining world straight away.

<b>You never haul anything by hand.</b> Order a ship, and what is missing is taken from your nearest colonies, losing 15% on the way; what nobody has is bought from the traders. Construction does not wait for the cargo. Transports with metal, crystals and gas show on the map by the sign above them; what you buy at the market takes four to six years to arrive.`,
    },
    14: {
      title: 'HOW TO ABANDON A COLONY',
      body: `
Sometimes a world costs more than it gives: an empty crust, constant hunger, a neighbour with a large fleet. Then you can leave it. Open the BUILD tab; ABANDON THE WORLD is at the very bottom.

The treasury gets back 25% of the price of all its buildings and ₡6 for every million people. The system belongs to nobody again, and anyone may take it. Ships in orbit stay yours.

The button asks again and shows how many people are leaving. This <u>cannot</u> be undone. Your last colony cannot be abandoned.

Before you go, think of administration: every world adds to its share (see "GOVERNING THE REALM — THE PRICE OF SIZE"). A weak colony sometimes costs the realm more than its own panel suggests.`,
    },
    15: {
      title: 'WORLD SPECIALISATION',
      body: `
Once a colony has 5 million people, you can choose what it lives by. The choice is <u>for ever</u>, so look not at what you lack today but at what this world was made for.

• SHIPYARD: ships 25% cheaper, but −15% science.
• BREADBASKET: +30% food and +2 to the population cap, −15% production.
• FORTRESS: +60% defence and faster fleet repairs, −15% income.
• RESEARCH HUB: +30% science, −15% production.
• FORGE: +30% production, −15% food.
• MINING WORLD: +40% extraction and double storage, −15% science.

<b>★ A calling.</b> Every kind of planet has its own, and there the gain is 1.5 times as large:
• SHIPYARD: gas and ice giants, storm worlds (the discount stays the same);
• BREADBASKET: oceanic and terran worlds, jungles;
• FORTRESS: desert and bastion worlds;
• RESEARCH HUB: toxic, frozen, anomalous, crystalline and tide-locked worlds, ancient ruins;
• FORGE: metallic worlds;
• MINING WORLD: rocky and volcanic worlds, molten crusts.

And some things nature forbids. There are no breadbaskets on giants, volcanic or metallic worlds and molten crusts, no forges on oceanic, anomalous or crystalline ones, no shipyards in jungles, no fortresses under an eternal storm, and no mines where the crust is empty. Such choices are shown locked.

<b>Wealth</b> counts as well: on a rich system the gain in food and production is 1.25 times larger, on a poor one only 0.6 of it is left. The price of a specialisation is the same everywhere.

Your rivals choose by the same rules. Capture a SHIPYARD and a shipyard it remains.`,
    },
    16: {
      title: 'RANK, EVENTS AND TERRAFORMING',
      body: `
<b>Rank</b> comes with population. Below 6 million a colony is an OUTPOST. From 6 it is a COLONY: +5% income and production. From 12 a HOMEWORLD: +15% income and +10% production. So one large world beats two weaklings.

<b>Events</b> come by themselves from year 25 of the game, and the news card tells you about them:
• ORE STRIKE: +10% production for good, and with more luck up to +30%;
• POPULATION BOOM: another million people, if there is room for them;
• CELEBRATIONS: morale up by 15;
• EPIDEMIC: a million dead, morale down by 10;
• EARTHQUAKE: half the work on the current job is lost, morale down by 6;
• STRIKE: a year without production.

Only unhappy people go on strike: keep morale at 45% or more and the work won’t stop.

<b>Terraforming</b> raises a system one grade: from poor to standard, from standard to rich. Harvest, production and the population cap rise with it. A rich world has no higher grade to reach, but you can still build both levels there, and its cap goes up.

The order is simple: terraform poor worlds with many people first. There, every farmer and every worker gives more at once.`,
    },
    18: {
      title: 'SYSTEM DEFENCE — WHAT BUILDINGS GIVE',
      body: `
A fleet can’t stand everywhere. A colony’s defence adds up to one number and meets the enemy even when none of your ships are near. When a colony fights alone, every point of defence is worth 3 hull and 0.6 damage. If your fleet is there, up to 6 orbital batteries fire along with it; more defence then makes them tougher, not more numerous.

<b>Militia</b> is everywhere: 3.2 defence per million people. You can’t take a crowded world with a single scout.

<b>Buildings:</b>
• LASER GRID — 40;
• MINEFIELD — 40, and the mines themselves: 130 damage to the enemy fleet before the first shot. They go off only if your ships are there too;
• STAR SHIELD — 60, and a field of 260 shared by the first 7 of your warships: DESTROYERS, DREADNOUGHTS and RAIDERS, then the rest, heaviest first. You see its bar in battle; afterwards the field is gone, and by the next battle it is full again;
• GRAVITY WELL — 30, and enemy fleets approach at half speed: time to bring up your own;
• MAELSTROM — 400;
• ORBITAL FORTRESS — 700.

Defence doctrines and the FORTRESS specialisation multiply the whole sum.

<b>Example.</b> A world with 10 million people, a LASER GRID and a MINEFIELD has a defence of 112. That makes 336 hull and 67 damage: enough for a couple of frigates, not for a squadron.

<b>Three buildings of the same section hardly shoot at all</b>, but a fleet has a hard time without them. The STARBASE repairs ships. The ACADEMY trains crews in orbit. The STAR GATE sends fleets off 1.5 times as fast. And the STAR STABILISER guards a world against a supernova.

Lasers and mines pay off on the border. Deep inside the realm the same money is better spent on growth.`,
    },
    19: {
      title: 'BUILDINGS BY PURPOSE',
      body: `
There are 40 buildings, and you need not learn them by heart: the build list sorts them into six sections.

<b>FARMS</b> — more food, and with it more people: FARMS, ROBO FARM (6), SUB FARMS (22), CLONING (35), BIOSPHERE (47).
<b>PRODUCTION</b> — faster construction and larger stores: AUTO FACTORY, RESOURCE DEPOT (1), ROBO FACTORY (11), CARGO TERMINAL (15), DEEP DRILLS (19), SUB FACTORY (26), PURIFIER (31), ORBITAL VAULTS (32), ANTIMATTER PLANT (43), GENE CENTRE (51).
<b>SCIENCE</b> — more research points: SCIENCE LAB, AUTO LAB (13), UNIVERSITY (24), GALANET (34), LIFE EMULATOR (40), AI CENTRE (54).
<b>MORALE</b> — happy people who will put up with a higher tax: 3D THEATRE (1), GREENHOUSE (20), VIRTUAL REALITY (25), PARK DOME (42), WISH ENGINE (55).
<b>ECONOMY</b> — money: SPACEPORT (4), GALACTIC BANK (17), GALACTIC EXCHANGE (28), ORBITAL FAIR (53).
<b>DEFENCE</b> — batteries, mines, repairs and everything a fleet needs: LASER GRID (8), STARBASE (10), MINEFIELD (14), ACADEMY (16), STAR SHIELD (27), STAR STABILISER (30), GRAVITY WELL (37), STAR GATE (41), MAELSTROM (44), ORBITAL FORTRESS (59).

The number in brackets is the theory level from which a building can be studied. Those without one you can build at once.

<b>What to build first.</b> Whatever speeds up the rest: an AUTO FACTORY, then FARMS and a 3D THEATRE. Buildings that add something "per worker" or "per scientist" are good where you have many of them. Those that give a fixed number a year are equally useful everywhere, even at the tiniest outpost.

Buildings don’t vanish with the flag: whoever captures a colony gets them too. And their upkeep.`,
    },
    49: {
      title: 'AUTOMATIC ASSIGNMENT',
      body: `
Watching over every new settler is dull. So the colony panel has a switch, "New settlers find work on their own". It is one for all your worlds.

While it is on, everyone born on a world looks where he is needed most. Food is tight: he farms. The crust is rich and miners are few: he digs. Otherwise he goes where fewer people work, to the factory or to the lab.

Refugees, evacuees, clones and other incomers wait for your word. If someone is idle, also after a capture or your own change of the sliders, tap PUT TO WORK. It finds a place for every idle person on this world.

The automatic does not plan ahead. If you are getting ready for war or racing for science, choose FOOD, INDUSTRY, SCIENCE or MINES yourself, and let it take care of the newcomers. Each of these buttons feeds the world first, then fills the mines and the factories by its own shares, and leaves the rest to science. It aims at 45% of the people for its main work, and gets fewer where the farms take many; FOOD keeps at least 50% on the farms.`,
    },
  },
};
