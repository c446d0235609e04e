/*
 * Holds the English wording for science: theory and practice, doctrines, artefacts and the reasons
 * why research stands still, with a few short texts for ship parts, messages and buttons. The
 * prefix of a key tells these sets apart. The table is spread into LANG_EN, which interfaceText
 * reads before the manual and the own texts, so an entry here hides one with the same key in
 * either of those. Templates get their values through msg, and filled-texts.test.ts fills them
 * with sample values and checks the sentences that result.
 */
import type { Dictionary } from '../dictionary';

/**
 * Slot names in braces stay as they are in the Russian text, even when they are Russian words,
 * because one set of values serves all languages: есть 3 and всего 12 turn 'sci.studiedN' into
 * 'RESEARCHED: 3 / 12'. A translated slot name would find no value. The word right after a number
 * slot is checked too: '{n} RP' passes because rp is on the test's list, while '{n} scientists'
 * would fail until its word is added there. 'sci.fromLevel2' ends like a plural form, but the test
 * treats it as one only if the Russian texts also have the forms ending in 1 and 5.
 */
export const EN_SCIENCE: Dictionary = {
  'sci.noneUnlocked':
    'Your theory level has not unlocked any new project yet. Half of the applied points go into theory and the other half is wasted — raise the theory share to open access.',
  'sci.allDone': '🏆 You have researched absolutely everything! The tech tree is complete.',
  'sci.restoreBalance':
    'Restore the balance with the slider — the decay stops, but what was lost must be earned again.',
  'sci.bothNeeded':
    'Theory unlocks projects; practice turns access into finished buildings and ships. You need both.',
  'sci.allOff':
    'All fields are switched off — points are split evenly. Turn at least one on to set a direction.',
  'sci.noArtefacts':
    'No artefacts found yet. Send fleets to new stars — ancient finds sometimes turn up there, giving a permanent bonus to a colony in that system.',
  'sci.doctrinePrice':
    'Every doctrine has a price. The choice is permanent — it cannot be changed for the rest of the game.',
  'sci.mobilizeApplied': 'MOBILISING APPLIED SCIENCE',
  'sci.breakthrough': 'FUNDAMENTAL LEAP',
  'sci.soonLevel': 'COMING SOON (needs a higher theory level)',
  'sci.soonFuture': 'COMING SOON (unlocked at later levels)',
  'sci.signature': 'SIGNATURE — YOUR RACE ONLY',
  'sci.reqMet': '✓ Science requirements met',
  'sci.theoryDone': '🏆 Theory is fully researched!',
  'sci.nothingToResearch': 'NOTHING TO RESEARCH',
  'sci.zeroTitle': 'SCIENCE IS IDLE',
  'sci.zeroNoScientists':
    'No one in your colonies works as a scientist. Open a colony and move settlers to science — points appear the same year.',
  'sci.zeroNoColonies':
    'Your realm has no colonies: scientists have nowhere to work. Settle a world with a coloniser.',
  'sci.ratio': 'THEORY / PRACTICE BALANCE',
  'sci.strongerPrice': 'Stronger than the common ones, but the price is steeper.',
  'sci.allDoctrines': 'No doctrines are left to choose.',
  'sci.definesDoctrines': 'defines the signature doctrines',
  'sci.pricePractice': 'Price: the active project loses its accumulated progress.',
  'sci.priceTheory':
    'Price: field levels drop, taking their bonuses and access to the next theory levels with them.',
  'sci.pointsToPractice':
    'Theory points are flowing into practice — a good time to work through what is unlocked.',
  'sci.tabPractice': 'PRACTICE',
  'sci.tabTheory': 'THEORY',
  'sci.tabDoctrines': 'DOCTRINES',
  'sci.tabArtefacts': 'ARTEFACTS',
  'sci.rpYear': 'RP / YEAR',
  'sci.toPractice': 'TO PRACTICE',
  'sci.theoryLevel': 'THEORY LEVEL',
  'sci.availablePick': 'AVAILABLE — CHOOSE WHAT TO RESEARCH FIRST',
  'sci.rpN': '{n} RP',
  'sci.inQueue': 'queued',
  'sci.techLock': '🔒 tech {n}',
  'sci.toDevelop': '🔒 develop it in SCIENCE',
  'sci.studiedN': 'RESEARCHED: {есть} / {всего}',
  'sci.availableNext': 'AVAILABLE — CHOOSE WHAT TO RESEARCH NEXT',
  'sci.artefactsN': 'ARTEFACTS FOUND ({n})',
  'sci.adoptedDoctrines': 'ADOPTED DOCTRINES',
  'sci.toTheory': 'TO THEORY',
  'sci.raceTrait': 'RACIAL TRAIT',
  'sci.schoolLine': 'School: production ×{инд}, science ×{наука}, combat ×{бой}',
  'sci.theoryShare': 'Share to theory',
  'sci.nextTheoryLevel': 'NEXT THEORY LEVEL ({n})',
  'sci.progress': 'Progress',
  'sci.levelMissing': '⚠ Level too low: {что} — raise their priority',
  'sci.notBefore':
    '⏳ Fundamental science takes its time: level {ур} opens no earlier than <b>{год}</b> — in {срок}.',
  'sci.fields': 'FIELDS OF SCIENCE',
  'sci.off': 'OFF',
  'sci.needLvl': ' · needs {n}',
  'sci.fromLevel2': 'From level 2: {что}',

  'pool.hull': 'Hull',
  'pool.hull.desc': 'Unlocks a larger hull for ship design.',
  'pool.engine': 'Engine',
  'pool.engine.desc': 'A more powerful engine for new ship designs.',
  'pool.armor': 'Armour',
  'pool.armor.desc': 'Tougher armour for new ship designs.',
  'pool.weapon': 'Weapon',
  'pool.weapon.desc': 'More powerful weapons for new ship designs.',

  'art.bonusAfterColony': 'The bonus takes effect once a colony is founded here',
  'art.bonusActive': '✓ The bonus is active in the colony',

  'msg.addedToQueue': 'Added to the queue',
  'msg.blueprintCopied': 'A copy of the blueprint was created',

  'ui.gotIt': 'GOT IT',
  'ui.choose': 'CHOOSE',
  'ui.lvlShort': 'lvl {n}',
};
