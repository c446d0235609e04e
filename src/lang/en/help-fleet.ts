/*
 * Supplies the English text of the manual pages about ships: finds, blueprints, range, battles,
 * pirates, repairs, debt and conquest. Like the colony text it is a single typed constant with no
 * logic, mapping page numbers to titles and bodies. The numbers have gaps, and none of them is
 * used by the colony group, so the two sets do not collide. Integer keys are enumerated in
 * ascending order whatever their order in the source, so moving a page within the literal does not
 * change its place; only a new number does.
 */
import type { ManualGroup } from '../manual-pages';

/**
 * Page 37 sends the reader to "COLONISERS IN BATTLE", the title of page 28, by quoting it as plain
 * text, so renaming that page means editing both. Examples also lean on each other. Page 26 gives
 * a FRIGATE ₡2 upkeep, and page 32 builds on it: 40 ships are 28 beyond the first 12, 28 × 2.5% =
 * 70%, so ₡80 becomes ₡136. On page 26 the hull sum must stay exact: 25 + 30 + 65 = 120, with
 * lasers at 5 and plates at 15, which is why a third plate costs 3 lasers. A backtick inside a
 * body would end the string.
 */
export const EN_HELP_FLEET: ManualGroup = {
  name: 'FLEET',
  pages: {
    11: {
      title: 'ANOMALIES AND FINDS',
      body: `
In 30% of systems something waits for the first to arrive. It happens once and only to them, so an extra scout early on often brings in more than it cost.

<b>Finds:</b>
🛸 DERELICT SHIP — its engines start, and it joins your fleet;
📡 STATION WRECKAGE — ready-made calculations push your current project forward, so have one running;
🌌 PRECURSOR SIGNAL — a whole technology for free;
💰 SMUGGLERS’ CACHE — money, and the later you find it, the more: ₡140 in year 100 of the game.

<b>Dangers:</b>
☠ EMPTY SARCOPHAGUS — the first ship to arrive is lost;
⚡ ION STORM — every ship that arrived loses 55% of its hull.

On average 3 anomalies in 4 are finds, so there is no need to fear them. But when you go into the unknown, send <u>one</u> cheap scout, not the whole fleet. And not a coloniser. There are no anomalies at capitals, and pirates never touch them.`,
    },
    26: {
      title: 'THE YARD: YOUR OWN BLUEPRINTS',
      body: `
The ready-made blueprints are fine, but your own is nearly always better: it is made for your enemy. SHIPYARD → NEW BLUEPRINT. A hull gives you space, and you divide it between engines, armour and weapons.

<b>A ship has to fit three times over.</b> The bars in the editor show where it is overloaded:
• <b>space</b>: how many parts go in;
• <b>frame</b>: it carries a load of 1.5 times the hull’s size. An armour plate weighs twice the space it takes, and heavy guns weigh even more;
• <b>lift</b>: the engines raise the load together with the hull itself. A large hull is heavier than it looks: you can’t fit enough weak engines to lift a dreadnought.

<b>New engines</b> are not only stronger, they also free room in the hull: FUSION adds 10% space, NEUTRON 20%, PHOTON 35%, ANTIGRAV 50%, WARP 65%. They open at theory levels 8, 24, 39, 52 and 60. Speed depends on thrust against weight, so an overloaded ship crawls.

<b>Example: the stock FRIGATE.</b> A SMALL hull holds 120. The engine took 25, two steel plates 30, and the remaining 65 hold 13 lasers. Not an inch to spare. If you want a third plate, take out 3 lasers.

<b>Armour</b> gives endurance and blunts hits, <b>weapons</b> give attack. A ship that is all guns burns first; one that is all armour beats nobody.

<b>Upkeep</b> is about 1.5% of the price a year and a little for size: a FRIGATE asks ₡2, a DREADNOUGHT ₡33. Building a fleet is easier than feeding it.

<b>Don’t want to start from scratch?</b> Open a ready-made blueprint and copy it with the button that shows two sheets. Editing a blueprint does not change ships already built; those are upgraded in the FLEET panel, and only to another blueprint, so make your changes in a copy.

The COLONISER hull carries people and cannot fight.`,
    },
    27: {
      title: 'SENDING FLEETS AND RANGE',
      body: `
Open FLEET, mark the ships and tap SEND. Identical ships are stacked, and you can take part of a stack. A strip appears at the bottom: "Tap a star"; if you change your mind, CANCEL is right there.

<b>Ships of one order fly together</b>, at the speed of the slowest. If the scout should get there first, send it separately.

<b>There is no fuel, but there is range.</b> One order takes a warship as far as 18 years of flight, a coloniser 45. The faster the ship, the farther the stars it can reach. Along a lane, a line on the map, the flight may take longer. Anywhere else is "too far for one order": you need a stop at a star on the way. Your rivals are bound by the same rule, so the lanes show you where to expect them from.

A ship in flight can’t be turned back: it takes its next order when it arrives.

<b>Sell ships you don’t need</b> while they are in orbit. You get back 35% of the price or 50% of what you paid, whichever is less, and less still for a damaged ship.

<b>An old ship is usually better upgraded.</b> It costs 45% of the price of a new one: the ⬆ button on a stack’s card, at a world with a STARBASE. The crew stays the same.`,
    },
    28: {
      title: 'COLONISERS IN BATTLE',
      body: `
A coloniser is unarmed. While warships are alive beside it, enemy ships leave it alone. A colony’s mines and batteries hit anyone. When its escort is gone, it falls to the winner: a new owner, and 50% of its hull. So don’t send settlers where no scout has been, and give them an escort through foreign space.

It works for you as well. An enemy coloniser is worth more than a frigate, and a single frigate can catch it.

<b>Capturing a world and founding one are different things.</b>
After a capture the buildings stay, but only 60% of the people survive, morale falls to 30, and for 18 years of occupation the world works at half strength. No coloniser is spent on it: colonies are taken by warships.
In an empty system only a coloniser can found a colony, with the COLONISE button.

The caption at the end of a battle tells you which it was. "COLONY CAPTURED": the world is yours with everything on it. "THE SYSTEM IS FREE — A COLONY CAN BE FOUNDED": bring the settlers.`,
    },
    29: {
      title: 'PIRATES',
      body: `
From year 30 of the game, bands gather in empty systems near settled ones. They are not a power: no colonies, no science, no place in the standings. At first a band is a single ship, but every 60 years it grows by one, and from year 240 they come 5 at a time.

<b>They look for the weak.</b> A crowded world without guards or defences is the best prey; a world with ships in orbit is the worst. One or two frigates at a rich colony often settle the matter without a shot: the band just picks a neighbour.

<b>A raid</b> costs you up to 25% of the treasury, a million people and a good part of morale, and often a burnt building as well. In year 100 of the game they carry off ₡65 at most, and that ceiling rises with time. Pirates don’t capture colonies: they rob them and leave for some distant empty star. The log says which one, so you can go after them.

They can only take what lies in the treasury. If you are saving up for something big, post a guard.

<b>Pirates are also income.</b> Every ship you destroy earns 60% of its price, and your crews gain experience.`,
    },
    30: {
      title: 'WEAPON CLASSES',
      body: `
All guns belong to four schools, and each fights in its own way. The number in brackets is the theory level from which a weapon can be studied; the LASER is there from the start.

<b>Beam weapons</b>: LASER, ION CANNON (2), HVY LASER (5), QUANTUM GUN (12), HVY ION (20), DEATH RAY (56). They hit at once and suit any purpose.

<b>Missiles</b>: ATOM MISSILE (3), FUSION MISSILE (21), BERYL MISSILE (33), A-MISSILE (42). They reach farthest, but they have to fly, and a nimble target may dodge.

<b>Plasma</b>: PLASMA (36), DISRUPTOR (45), HVY PLASMA (50), PULSAR (62). Rare, heavy blows that need a large hull.

<b>The continuous ray</b>: STELLAR GUN (16), ANNIHILATOR (30), SINGULARITY (49). It doesn’t shoot, it cuts: 2.5 times as many hits as a LASER, and 50% of the armour it simply doesn’t notice. At a colony guarded by ships both advantages are smaller, and its reach there is short.

On top of that, every race has <b>a weapon of its own</b> that nobody else can build. Its first generation opens at about level 20, the second at about 45. What each is good at is told in the section on the "PRACTICE" tab.

<b>Why a swarm of small ships can’t break a battleship.</b> Armour blunts every hit separately, and on a large hull it holds better. A hundred weak shots leave scratches where ten heavy ones leave holes. But at a colony guarded by ships the swarm can win: there armour takes the same share of every hit.`,
    },
    31: {
      title: 'SHIP COMMANDERS',
      body: `
A crew that wins learns. Every point of experience is +5% to the ship’s attack and +2% to aim and dodging, and a victory brings 2 points. Three victories, and an old frigate hits almost a third harder than a new one.

At 6 points of experience the ship gets a <b>commander</b>, with a name, a line in the fleet list and one trait:
🎯 Crack shot: +15% attack;
🛡 Tenacious: +20% hull;
💨 Daredevil: +20% speed;
🔧 Thrifty: half the upkeep;
⭐ Veteran: +10% attack and hull.

The trait is for life and is lost only with the ship. So don’t sell veterans or throw them into a hopeless fight. Repair them and <b>upgrade</b> them: a new hull, new guns, the same crew and commander.

You can learn without a war too: an ACADEMY slowly trains everyone in its orbit.`,
    },
    32: {
      title: 'FLEET UPKEEP',
      body: `
Every ship costs money every year, even if it just hangs in orbit. The first 12 come at the usual price. Each one beyond that makes the whole fleet dearer, by 2.5%.

Example: a fleet of 40 ships costs 1.7 times as much as the same ships would one by one. If they are FRIGATES, you pay ₡136 instead of ₡80.

Two rules follow. You can’t hoard an armada: gather it for a war and disband it afterwards. And a few strong ships are better than a crowd of weak ones, because the surcharge goes by number, not by size.

What you pay now is in the FLEET panel, on the UPKEEP tile.`,
    },
    33: {
      title: 'SHIP REPAIRS',
      body: `
Wounds don’t heal by themselves. A ship at half strength will enter the next battle at half strength, so repair is as much a part of war as the shipyard.

<b>Only the docks of a STARBASE repair ships.</b> It is a station in orbit of your own colony. Your capital has one from the start. The most battered go first.

<b>The speed</b> depends on the colony’s production: a developed world returns a squadron to service in a few years, an outpost takes decades. At 20 units of production a half-wrecked FRIGATE is back in service within a year, a DREADNOUGHT in 16 years. Take damaged ships where the factories are, not where it is nearest.

<b>Repair costs no money</b> and doesn’t hold up construction. To restore a ship completely takes 67% of the work that its price stands for.

The TO REPAIR button in the FLEET panel sends damaged ships to the nearest bases. The FLEET REPAIRS line in the colony panel says how long is left.`,
    },
    34: {
      title: 'DEBT AND MUTINY',
      body: `
You may go into the red. Sometimes you should: order more ships when the enemy is already on the way. The question is how long crews will go without pay, and that depends on the morale of the realm, the average of all your people:
• 70% or more — 28 years;
• from 45% — 14 years;
• from 25% — 7 years;
• below that — 3 years.

The time left stands right beside the red figure of the treasury. But debt itself spoils the mood, the more so the deeper and older it is, so the time melts faster than it seems.

<b>Mutiny.</b> When patience runs out you lose a ship or two every year: some flee, others are sold for the debt. Below −₡250 nobody waits at all.

Once the treasury is back in the black, the count starts afresh.

<b>How to get out:</b> sell old ships yourself before it is done for you; raise the tax where morale is high; order nothing new for a while. A colony without an order sells its production.`,
    },
    35: {
      title: 'HOW A BATTLE GOES',
      body: `
A battle starts when a fleet arrives where ships of a power it is at war with are standing. It may be an enemy capital or a star that belongs to nobody. Now and then fleets run into each other in the void, flying head-on. In peace everyone just passes by.

The game shows your battles on a screen of their own. You don’t have to watch: there is SKIP, and SETTINGS → GAME can move them to a corner of the screen or leave them as a line in the log. It makes no difference to the outcome.

<b>You don’t command, you prepare.</b> Guns fire by themselves: how often depends on their rate of fire, how hard on their power and on the enemy’s armour. Victory is laid down in the shipyard and in how many ships you bring together.

<b>There is no retreat from a battle.</b> Nor can a fleet be turned back in flight, so decide before you give the order: the system card shows who is there and who else is coming.

At a colony its batteries join the defence, and if its owner’s ships are there too, mines go off before the first volley.

<b>No battle lasts for ever.</b> The longer it goes on, the harder both sides hit. If nobody prevails at a star without an owner, it stays with whoever held it.

The surviving winners gain experience, and the battered ships a trip to the docks.`,
    },
    36: {
      title: 'ARMOUR AND PENETRATION',
      body: `
Armour has two figures, and they are not the same. Its <b>class</b> decides how much damage is absorbed from every hit. The <b>number of plates</b> decides how many such hits the ship survives; each of the first dozen also strengthens the protection a little.

The classes in order: STEEL 2, TITANIUM 4 (7), BERYLLIUM 10 (18), ATOMIC 20 (29), CELLULAR 26 (38), ANTIMATTER 50 (48), NEUTRONIUM 95 (57). The number in brackets is the theory level from which an armour can be studied. All plates take the same space, so new armour is always better than old, if dearer.

At a colony guarded by ships, armour takes the same share of a weak hit and of a strong one: 10 plates of STEEL let 75% of the damage through, 10 of NEUTRONIUM 48%. There, take many light guns.

In every other battle the strength of the shot counts. Half as strong as the armour: 28% gets through. Equal: 45%. Twice as strong: 63%. There, take heavy guns against heavy armour.

Two lines in the blueprint editor speak of this: SALVO says how many shots and how strong, ARMOURING what the enemy’s will meet. Compare your salvo with your neighbour’s armour before the war, not after it.`,
    },
    37: {
      title: 'CAPTURING COLONIES',
      body: `
There are no landing troops here. Any armed ship takes a colony once no defender is left at the star. It passes to you with its people and buildings, but not at full strength right away: see "COLONISERS IN BATTLE".

<b>An empty orbit is not an open door.</b> Batteries and militia will meet you without a fleet too. The DEFENCE figure on the system card tells you what to bring; from afar it is a rough guess, and a ship nearby makes it exact.

A captured world is sullen. Drop its tax, build a theatre and leave a guard: for the first years it is easy prey for its former owner.

<b>Have you lost a world?</b> You can take it back the same way, and its buildings return with it. But every capture costs the world some of its people and starts the occupation anew, so it is cheaper not to lose it in the first place.

<b>A power dies with its last colony</b>, and its fleet disappears at once. So it is sometimes quicker to take two worlds than to chase an armada. The same rule applies to you.`,
    },
  },
};
