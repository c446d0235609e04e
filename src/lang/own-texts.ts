/**
 * Interface texts that the dictionaries lack, in Russian, English and Ukrainian. They are asked for by `t`, `msg`
 * and `msgHtml` like any other.
 */
import type { LangCode } from './dictionary';

/**
 * One row holds the same text in three languages, and the order is fixed: `PLACES` turns a
 * language into a position in this tuple. The labels `ru`, `en` and `uk` are only names, so the
 * compiler notices a missing text but not two that have changed places. A key must keep to Latin
 * letters, digits, underscores and dots, because the marker pattern in `markers.ts` reads it as
 * `[\w.]+`; with a hyphen or a Cyrillic letter in the key, its marker would reach the player
 * unread.
 */
type OwnTexts = Readonly<Record<string, readonly [ru: string, en: string, uk: string]>>;

/**
 * `satisfies` checks that every row has three texts and still leaves the keys of the group known
 * by name. Slots are found by name and not by position, so each language may put them where its
 * grammar wants: with `год` = 2300, 'news.year' reads "2300 год", "year 2300" and "2300 рік". A
 * slot keeps its Russian name in the English text too, since the caller gives one set of values
 * for all languages. In 'star.flight' `{n}` is the bare number and `{лет}` only the word that goes
 * with it.
 */
const HUD_TEXTS = {
  'star.spareName': ['СИСТЕМА {n}', 'SYSTEM {n}', 'СИСТЕМА {n}'],
  'intro.capital': ['ВАША СТОЛИЦА', 'YOUR CAPITAL', 'ВАША СТОЛИЦЯ'],
  'star.flight': [
    '➤ От системы {звезда} — примерно {n} {лет} пути',
    '➤ From {звезда}: about {n} {лет} of flight',
    '➤ Від системи {звезда} — приблизно {n} {лет} шляху',
  ],
  'star.outOfReach': [
    '✕ Одним приказом не долететь от системы {звезда} — нужна пересадка',
    '✕ Too far from {звезда} for one order: stop on the way',
    '✕ Одним наказом не долетіти від системи {звезда} — потрібна пересадка',
  ],
  'news.year': ['{год} год', 'year {год}', '{год} рік'],
  'star.estimateAfar': [
    'Оценка издалека: наши корабли ещё в пути',
    'Estimated from afar: our ships are still on their way',
    'Оцінка здалеку: наші кораблі ще в дорозі',
  ],
  'news.cardsOn': ['включить карточки', 'show these cards again', 'увімкнути картки'],
} satisfies OwnTexts;
/**
 * 'saves.openText' and 'saves.stoppedText' are two sides of one event: the first is for the window
 * about to take the game over, the second for the window that has lost it. Both promise how the
 * game behaves, so they must change together with that behaviour. In 'fps.meter' the K belongs to
 * the template, and `{точек}` therefore has to come in thousands: 2100 reads as "2100K pixels".
 */
const SHELL_TEXTS = {
  'fps.meter': ['{n} кадр/с · {точек}К точек', '{n} fps · {точек}K pixels', '{n} кадр/с · {точек}К точок'],
  'exit.unsavedTitle': ['Партия не сохранена', 'The game is not saved', 'Партію не збережено'],
  'exit.anyway': ['ВЫЙТИ ВСЁ РАВНО', 'LEAVE ANYWAY', 'ВИЙТИ ВСЕ ОДНО'],
  'exit.stay': ['ОСТАТЬСЯ', 'STAY', 'ЗАЛИШИТИСЯ'],
  'saves.refused': [
    'Браузер не дал сохранить файл',
    'The browser refused to save the file',
    'Браузер не дав зберегти файл',
  ],
  'saves.openTitle': ['ПАРТИЯ УЖЕ ОТКРЫТА', 'THIS GAME IS OPEN ALREADY', 'ПАРТІЮ ВЖЕ ВІДКРИТО'],
  'saves.openText': [
    'Она открыта в другом окне. Если открыть её здесь, там она остановится.',
    'It is open in another window. If you open it here, it stops there.',
    'Її відкрито в іншому вікні. Якщо відкрити її тут, там вона зупиниться.',
  ],
  'saves.openHere': ['ОТКРЫТЬ ЗДЕСЬ', 'OPEN HERE', 'ВІДКРИТИ ТУТ'],
  'saves.openNot': ['НЕ ОТКРЫВАТЬ', 'LEAVE IT', 'НЕ ВІДКРИВАТИ'],
  'saves.stoppedTitle': ['ПАРТИЯ ОСТАНОВЛЕНА', 'THIS GAME HAS STOPPED', 'ПАРТІЮ ЗУПИНЕНО'],
  'saves.stoppedText': [
    'Её открыли в другом окне. Если играть здесь, она продолжится с того же места.',
    'It was opened in another window. If you play it here, it goes on from the same point.',
    'Її відкрили в іншому вікні. Якщо грати тут, вона продовжиться з того самого місця.',
  ],
  'saves.playHere': ['ИГРАТЬ ЗДЕСЬ', 'PLAY HERE', 'ГРАТИ ТУТ'],
  'saves.notSaved': ['не сохраняется', 'not saved', 'не зберігається'],
  'toast.partMissing': [
    'Эта часть игры не загрузилась. Перезапустите игру.',
    'This part of the game did not load. Restart the game.',
    'Ця частина гри не завантажилася. Перезапустіть гру.',
  ],
} satisfies OwnTexts;

/**
 * The name in `{кто}` stands before a colon in Russian and Ukrainian but is the subject of the
 * sentence in English, so it has to be a bare name without a sign or case ending of its own. The
 * word for "system" before `{где}` takes the grammatical case, which lets the star's name stay in
 * its basic form. The number is in brackets and needs no counted word: "(1)" and "(3)" are both
 * right.
 */
const THREAT_TEXTS = {
  'log.settlersIntercepted': [
    '⚠ {кто}: НАШИ КОЛОНИЗАТОРЫ ПЕРЕХВАЧЕНЫ В ПУТИ ({n}) БЛИЗ СИСТЕМЫ {где}',
    '⚠ {кто} CAUGHT OUR COLONISERS IN FLIGHT ({n}) NEAR {где}',
    '⚠ {кто}: НАШІ КОЛОНІЗАТОРИ ПЕРЕХОПЛЕНІ В ДОРОЗІ ({n}) БІЛЯ СИСТЕМИ {где}',
  ],
} satisfies OwnTexts;

/**
 * Signs and units belong to the templates here: 'effect.income' with 10 reads "colony income
 * +10%", so a value with its own plus or per cent sign would show it twice. English writes
 * `{from}{млн}` and `{n}{млн}` without a space, because there the unit is a suffix. `{срок}` is a
 * whole span, number and word together. `{почему}` comes after a dash and before the template's
 * full stop, so the reason should begin with a small letter and have no stop. 'preview.perYear'
 * goes round a finished phrase: "3 food" becomes "3 food a year".
 */
const COLONY_TEXTS = {
  'job.houses': ['ДОМА', 'HOUSING', 'БУДИНКИ'],
  'job.trade': ['ТОРГОВЛЯ', 'TRADE', 'ТОРГІВЛЯ'],
  'job.clone': ['КЛОНИРОВАНИЕ', 'CLONING', 'КЛОНУВАННЯ'],
  'job.terra': ['ТЕРРАФОРМИРОВАНИЕ', 'TERRAFORMING', 'ТЕРАФОРМУВАННЯ'],
  'job.ship': ['КОРАБЛЬ', 'SHIP', 'КОРАБЕЛЬ'],

  'preview.food': ['{n} еды', '{n} food', '{n} їжі'],
  'preview.industry': ['{n} произв.', '{n} production', '{n} виробн.'],
  'preview.science': ['{n} ИТ', '{n} RP', '{n} ОД'],
  'preview.money': ['₡{n}', '₡{n}', '₡{n}'],
  'preview.popCap': ['+{n} к пределу населения', '+{n} to the population cap', '+{n} до межі населення'],
  'preview.defence': ['+{n} к обороне', '+{n} defence', '+{n} до оборони'],
  'preview.morale': ['+{n}% к росту морали', '+{n}% morale growth', '+{n}% до росту моралі'],
  'preview.perYear': ['{что} в год', '{что} a year', '{что} на рік'],

  'dev.withOrdered': [
    '(вместе с заказанными раньше: {n})',
    '(with those ordered before: {n})',
    '(разом із замовленими раніше: {n})',
  ],
  'art.heldBy': ['Владелец мира: {кто}', 'This world is held by {кто}', 'Власник світу: {кто}'],
  'col.onStrike': ['Забастовка: год без работы', 'On strike: a year without work', 'Страйк: рік без роботи'],
  'col.hungryIn': [
    '⚠ Запасы съедены, люди голодают. Через ~{срок} они начнут гибнуть.',
    '⚠ The store is empty and people go hungry. They will start to die in ~{срок}.',
    '⚠ Запаси з’їдено, люди голодують. За ~{срок} вони почнуть гинути.',
  ],
  'col.hungryShort': [
    'голодают, гибель через ~{срок}',
    'hungry, deaths in ~{срок}',
    'голодують, загибель за ~{срок}',
  ],
  'col.needsBase': ['нужна КОСМОБАЗА', 'STARBASE needed', 'потрібна КОСМОБАЗА'],
  'col.specLater': [
    'Мир сможет выбрать специализацию с населения {from} {млн} (сейчас {сейчас}).',
    'A world may choose a specialisation from a population of {from}{млн} (now {сейчас}).',
    'Світ зможе обрати спеціалізацію з населення {from} {млн} (зараз {сейчас}).',
  ],
  'col.crustBare': ['в недрах пусто', 'nothing in the crust', 'у надрах порожньо'],
  'col.idle': [
    'Простаивает: {n} — эти жители ничего не производят',
    'Idle: {n} — these people produce nothing',
    'Без діла: {n} — ці мешканці нічого не виробляють',
  ],
  'col.unqueue': ['Убрать из очереди', 'Remove from the queue', 'Прибрати з черги'],
  'col.sureToLeave': [
    'ТОЧНО ПОКИНУТЬ? ({n} {млн} жителей)',
    'REALLY ABANDON? ({n}{млн} people)',
    'ТОЧНО ПОКИНУТИ? ({n} {млн} мешканців)',
  ],
  'col.housesLine': ['🏠 Дома · уровень {ур}', '🏠 Housing · level {ур}', '🏠 Будинки · рівень {ур}'],
  'col.growsAt': ['рост за {n} пищи', 'grows at {n} food', 'ріст за {n} їжі'],
  'col.artefactLine': ['✦ Артефакт «{что}»', '✦ Artefact “{что}”', '✦ Артефакт «{что}»'],

  'effect.flatFood': ['+{n} пищи каждый год', '+{n} food every year', '+{n} їжі щороку'],
  'effect.flatInd': ['+{n} производства каждый год', '+{n} production every year', '+{n} виробництва щороку'],
  'effect.income': ['доход колонии +{n}%', 'colony income +{n}%', 'дохід колонії +{n}%'],
  'effect.trade': [
    '+{n}% денег с пищи и производства',
    '+{n}% money from food and production',
    '+{n}% грошей з їжі та виробництва',
  ],
  'effect.flatMoney': ['+₡{n} каждый год', '+₡{n} every year', '+₡{n} щороку'],
  'effect.morale': ['прирост морали +{n}%', 'morale growth +{n}%', 'приріст моралі +{n}%'],
  'effect.popCap': ['предел населения +{n}', 'population cap +{n}', 'межа населення +{n}'],
  'effect.flatPop': [
    '+{n} к населению каждый год',
    '+{n} to the population every year',
    '+{n} до населення щороку',
  ],
  'effect.defence': ['оборона системы {n}', 'system defence {n}', 'оборона системи {n}'],
  'effect.departure': ['вылет флота ×{n}', 'fleet departure ×{n}', 'виліт флоту ×{n}'],

  'build.buildings': ['ЗДАНИЯ', 'BUILDINGS', 'БУДІВЛІ'],
  'build.ships': ['КОРАБЛИ', 'SHIPS', 'КОРАБЛІ'],
  'build.colonisers': ['КОЛОНИЗ.', 'COLONIS.', 'КОЛОНІЗ.'],
  'build.noWorkers': ['нет рабочих', 'no workers', 'немає робітників'],
  'build.soon': ['СКОРО ДОСТУПНО', 'COMING SOON', 'СКОРО ДОСТУПНО'],
  'build.cheaperShips': [
    'Здесь корабли дешевле на {n}%',
    'Ships are {n}% cheaper here',
    'Тут кораблі дешевші на {n}%',
  ],
  'build.overloaded': ['⚠ перегружен', '⚠ overloaded', '⚠ перевантажений'],
  'build.salvo': ['🎯 залп {n}×{урон}', '🎯 salvo {n}×{урон}', '🎯 залп {n}×{урон}'],
  'build.purchase': ['📦 закупка ₡{n}', '📦 purchase ₡{n}', '📦 закупівля ₡{n}'],
  'build.purchaseLater': [
    '📦 при закладке закупка ₡{n}',
    '📦 purchase ₡{n} when work begins',
    '📦 при закладці закупівля ₡{n}',
  ],

  'dev.title': ['РАЗВИТИЕ КОЛОНИИ', 'COLONY DEVELOPMENT', 'РОЗВИТОК КОЛОНІЇ'],
  'dev.houses': ['ДОМА (ур. {ур}/{max})', 'HOUSING (lvl {ур}/{max})', 'БУДИНКИ (рів. {ур}/{max})'],
  'dev.trade': ['ТОРГОВЛЯ (ур. {ур}/{max})', 'TRADE (lvl {ур}/{max})', 'ТОРГІВЛЯ (рів. {ур}/{max})'],
  'dev.clone': ['КЛОНИРОВАНИЕ (ур. {ур}/{max})', 'CLONING (lvl {ур}/{max})', 'КЛОНУВАННЯ (рів. {ур}/{max})'],
  'dev.limit': ['предел', 'limit', 'межа'],
  'dev.locked': ['🔒 закрыто', '🔒 locked', '🔒 закрито'],
  'dev.housesGain': [
    'Предел населения {до} → {после}, прирост быстрее',
    'Population cap {до} → {после}, faster growth',
    'Межа населення {до} → {после}, приріст швидший',
  ],
  'dev.tradeGain': [
    'Доход колонии +{шаг}% за уровень (сейчас +{n}%)',
    'Colony income +{шаг}% per level (now +{n}%)',
    'Дохід колонії +{шаг}% за рівень (зараз +{n}%)',
  ],
  'dev.tradeFull': [
    'Торговля развита до предела (+{n}% к доходу)',
    'Trade is fully developed (+{n}% income)',
    'Торгівлю розвинуто до краю (+{n}% до доходу)',
  ],
  'dev.cloneGain': [
    'Ещё один житель сразу, не дожидаясь естественного прироста',
    'One more citizen at once, without waiting for natural growth',
    'Ще один мешканець відразу, не чекаючи природного приросту',
  ],
  'col.fedGrowIn': [
    'Пищи для роста хватит. Новое поколение вырастет через ~{срок}.',
    'There will be food enough to grow. The next generation grows up in ~{срок}.',
    'Їжі для зростання вистачить. Нове покоління виросте через ~{срок}.',
  ],
  'dev.cloneFull': [
    'Чаны работают на пределе — больше жителей так не вырастить',
    'The vats are at their limit — no more citizens can be grown this way',
    'Чани працюють на межі — більше мешканців так не виростити',
  ],
  'dev.terraLocked': [
    'Перестройка целой системы под жизнь — {почему}.',
    'Rebuilding a whole system for life — {почему}.',
    'Перебудова цілої системи під життя — {почему}.',
  ],
  'dev.cloneLocked': [
    'Выращивание жителей в чанах — {почему}.',
    'Growing citizens in vats — {почему}.',
    'Вирощування мешканців у чанах — {почему}.',
  ],

  'tax.isSet': [
    'Налог {ставка}% установлен для всех колоний ({n})',
    'Tax {ставка}% set for all colonies ({n})',
    'Податок {ставка}% встановлено для всіх колоній ({n})',
  ],
} satisfies OwnTexts;

/**
 * The numbers of ships follow a colon, as in "Ships sent for repair: 1", so that one wording suits
 * every number and no counted forms are needed. 'fleet.recalledSome' is for the case where some
 * ships stay behind: with 4 sent and 2 left it reads "Ships sent for repair: 4; too far away: 2",
 * while with none left it would speak of 0 ships. The names differ from the usual `{n}`, and a
 * value given as `n` would not fill `{сколько}`.
 */
const FLEET_TEXTS = {
  'fleet.noneSuch': ['Таких кораблей нет.', 'No such ships.', 'Таких кораблів немає.'],
  'fleet.noShips': ['У вас нет кораблей.', 'You have no ships yet.', 'У вас поки немає кораблів.'],
  'fleet.speed': ['💨 скорость {n}', '💨 speed {n}', '💨 швидкість {n}'],
  'fleet.recalled': [
    'На ремонт отправлено кораблей: {сколько}',
    'Ships sent for repair: {сколько}',
    'На ремонт відправлено кораблів: {сколько}',
  ],
  'fleet.recalledSome': [
    'На ремонт отправлено кораблей: {сколько}, ещё {осталось} слишком далеко',
    'Ships sent for repair: {сколько}; too far away: {осталось}',
    'На ремонт відправлено кораблів: {сколько}, ще {осталось} надто далеко',
  ],
  'fleet.modernised': [
    'Модернизировано кораблей: {сколько} за ₡{сумма}',
    'Ships upgraded: {сколько} for ₡{сумма}',
    'Модернізовано кораблів: {сколько} за ₡{сумма}',
  ],
} satisfies OwnTexts;

/**
 * 'yard.weaponChip' has one Latin slot, `{rate}`, among Cyrillic ones. Names must match letter for
 * letter, and a Latin "a" typed into `{масса}` looks the same but is another slot. With damage 12
 * and rate 3 the chip begins "damage 12 ×3". 'yard.savedOverloaded' tells the player that an
 * overloaded blueprint is kept but can't be built, so it holds only as long as saving accepts such
 * a design and building refuses it. 'yard.overloaded' is in capitals, while 'build.overloaded' has
 * the same words in small letters.
 */
const YARD_TEXTS = {
  'yard.overloaded': ['⚠ ПЕРЕГРУЖЕН', '⚠ OVERLOADED', '⚠ ПЕРЕВАНТАЖЕНИЙ'],
  'yard.armourChip': ['🛡 броня {n}', '🛡 armour {n}', '🛡 броня {n}'],
  'yard.name': ['Название', 'Name', 'Назва'],
  'yard.inspect': ['Осмотреть', 'Inspect', 'Оглянути'],
  'yard.partHull': ['КОРПУС', 'HULL', 'КОРПУС'],
  'yard.partEngine': ['ДВИГАТЕЛЬ', 'ENGINE', 'ДВИГУН'],
  'yard.partArmour': ['БРОНЯ', 'ARMOUR', 'БРОНЯ'],
  'yard.partWeapon': ['ОРУЖИЕ', 'WEAPON', 'ЗБРОЯ'],
  'yard.figures': ['ХАРАКТЕРИСТИКИ', 'FIGURES', 'ХАРАКТЕРИСТИКИ'],
  'yard.savedOverloaded': [
    'Чертёж сохранён, но он перегружен: построить такой корабль нельзя',
    'Blueprint saved, but it is overloaded: no yard can build it',
    'Креслення збережено, але воно перевантажене: збудувати такий корабель не можна',
  ],
  'yard.protects': ['защ. {n}', 'prot. {n}', 'зах. {n}'],
  'yard.weaponChip': [
    'урон {урон} ×{rate} · место {место} · масса {масса}',
    'damage {урон} ×{rate} · space {место} · mass {масса}',
    'шкода {урон} ×{rate} · місце {место} · маса {масса}',
  ],
  'yard.volley': ['Залп', 'Salvo', 'Залп'],
  'yard.armouring': ['Бронирование', 'Armouring', 'Бронювання'],
  'yard.yearlyUpkeep': ['Содержание в ход', 'Upkeep per year', 'Утримання на хід'],
  'yard.save': ['СОХРАНИТЬ', 'SAVE', 'ЗБЕРЕГТИ'],
  'yard.copy': ['Создать копию', 'Make a copy', 'Створити копію'],
  'yard.delete': ['Удалить чертёж', 'Delete the blueprint', 'Видалити креслення'],
} satisfies OwnTexts;

/**
 * Some of these are halves of one sentence. 'sci.allToPractice' ends with a colon and
 * 'sci.paceOfPractice' goes on with a small letter, leaving room for a figure between them: "All
 * effort goes into deployment: … to the pace of projects." The theory pair is built in the same
 * way, so a change to one half has to fit the other. 'sci.outputLoss' writes its own minus: 15
 * gives "−15%", and −15 would show two. In 'sci.priceIn' `{лет}` is the number with its word, "3
 * years", unlike in 'star.flight', where `{n}` stands apart.
 */
const SCIENCE_TEXTS = {
  'sci.now': ['СЕЙЧАС ИЗУЧАЕТСЯ', 'UNDER RESEARCH', 'ЗАРАЗ ВИВЧАЄТЬСЯ'],
  'sci.points': ['{n} ИТ', '{n} RP', '{n} ОД'],
  'sci.unqueue': ['Убрать из очереди', 'Remove from the queue', 'Прибрати з черги'],
  'sci.allToPractice': [
    'Все силы брошены на внедрение:',
    'All effort goes into deployment:',
    'Усі сили кинуто на впровадження:',
  ],
  'sci.allToTheory': [
    'Все силы брошены в теорию:',
    'All effort goes into theory:',
    'Усі сили кинуто в теорію:',
  ],
  'sci.paceOfPractice': ['к скорости разработок.', 'to the pace of projects.', 'до швидкості розробок.'],
  'sci.paceOfTheory': [
    'к росту уровней теории.',
    'to the growth of theory levels.',
    'до росту рівнів теорії.',
  ],
  'sci.outputLoss': [
    'Общая отдача науки уже −{n}%.',
    'Overall science output is already −{n}%.',
    'Загальна віддача науки вже −{n}%.',
  ],
  'sci.priceIn': ['цена через {лет}', 'price in {лет}', 'ціна через {лет}'],
  'sci.choice': ['ДОСТУПЕН ВЫБОР — {что}', 'CHOICE AVAILABLE — {что}', 'ДОСТУПНИЙ ВИБІР — {что}'],
  'sci.ahead': ['ВПЕРЕДИ', 'AHEAD', 'ПОПЕРЕДУ'],
  'sci.needsTheory': ['🔒 теория {n}', '🔒 theory {n}', '🔒 теорія {n}'],
  'sci.leaning': ['СКЛОННОСТЬ РАСЫ', 'RACIAL LEANING', 'СХИЛЬНІСТЬ РАСИ'],
} satisfies OwnTexts;

/**
 * 'score.year1', 'score.year2' and 'score.year5' are the three forms that
 * `countedText('score.year', n)` chooses from, so their endings must stay as they are. In Russian
 * 21 takes 'score.year1' ("год"), 3 takes 'score.year2' ("года") and 12 takes 'score.year5'
 * ("лет"). In English `plural` returns the first form for 1 and the last for all else, so 21 gives
 * "years" from 'score.year5'; the middle English text is there because a row needs all three.
 * Ukrainian follows the Russian rule. 'score.years' is a separate short label that doesn't change
 * with a number.
 */
const POWER_TEXTS = {
  'diplo.rejectsPeace': ['{кто}: мир отвергнут.', '{кто}: peace rejected.', '{кто}: мир відкинуто.'],
  'diplo.answerIn': [
    '⏳ на ответ {лет}: {итог}',
    '⏳ to answer: {лет}; {итог}',
    '⏳ на відповідь {лет}: {итог}',
  ],
  'trade.usually': ['обычно', 'usually', 'зазвичай'],
  'trade.buyIn': ['приём', 'buy-in', 'приймання'],
  'trade.ours': ['у нас', 'ours', 'у нас'],
  'trade.theirs': ['у торговца', 'trader', 'у торговця'],
  'trade.withPowers': ['С {n} {державы}', 'With {n} {державы}', 'З {n} {державы}'],
  'score.tabScore': ['СЧЁТ', 'SCORE', 'РАХУНОК'],
  'score.tabColonies': ['КОЛОНИИ', 'COLONIES', 'КОЛОНІЇ'],
  'score.tabPop': ['НАСЕЛЕНИЕ', 'POPULATION', 'НАСЕЛЕННЯ'],
  'score.tabShips': ['ФЛОТ', 'FLEET', 'ФЛОТ'],
  'score.tabScience': ['НАУКА', 'SCIENCE', 'НАУКА'],
  'score.year1': ['год', 'year', 'рік'],
  'score.year2': ['года', 'years', 'роки'],
  'score.year5': ['лет', 'years', 'років'],
  'score.of': ['из', 'of', 'з'],
  'score.need': ['— нужно', '— need', '— потрібно'],
  'score.years': ['лет', 'yrs', 'років'],
} satisfies OwnTexts;

/**
 * 'text.name' is nothing but its slot, and has to stay so in all three languages. `shaped` in
 * `markers.ts` wraps a bare name in it, which on a room server makes a marker: each client first
 * translates the name and only then cuts it or changes its letters. One more character in the
 * template would be counted among the letters that `firstLetters` keeps. 'log.route' is also the
 * same in each language, since only the two names in it differ. The `event.` texts begin with a
 * small letter and have no full stop, so they can continue another phrase.
 */
const RULE_TEXTS = {
  'text.name': ['{имя}', '{имя}', '{имя}'],
  'log.route': ['{откуда} → {куда}', '{откуда} → {куда}', '{откуда} → {куда}'],
  'event.boomNoRoom': [
    'переселенцам не нашлось места',
    'settlers came, but found no room',
    'переселенцям не знайшлося місця',
  ],
  'event.quakeSpared': [
    'люди напуганы, но разрушений нет',
    'people are frightened, but nothing was destroyed',
    'люди налякані, але руйнувань немає',
  ],
  'toast.slotTaken': [
    'Партия не сохранена: её слот заняла другая',
    'The game was not saved: another one has taken its slot',
    'Партію не збережено: її слот зайняла інша',
  ],
} satisfies OwnTexts;

/**
 * The `order.`, `site.` and `upload.` texts are reasons and states to be put after other words, so
 * they begin with a small letter and end without a full stop; a new one should do the same.
 * 'order.notAllShips' even says "it", meaning the order, and makes sense only after a phrase that
 * has named the order. Some texts state times, such as the few minutes in 'net.noLinkRoom' and the
 * one minute in 'site.tooOften', and must agree with how long the other side really waits.
 * 'upload.inHall' serves where no place is known, 'upload.place' where there is one.
 */
const NETWORK_TEXTS = {
  'net.nameless': ['ИГРОК', 'PLAYER', 'ГРАВЕЦЬ'],
  'net.roomGone': [
    'Такой игры больше нет. Найдите другую в списке или создайте свою.',
    'That game is no longer there. Find another one in the list, or create your own.',
    'Такої гри вже немає. Знайдіть іншу в списку або створіть свою.',
  ],
  'net.serverBusy': [
    'Сейчас нет места для новой игры. Попробуйте чуть позже.',
    'There is no place for another game now. Try again a little later.',
    'Зараз немає місця для нової гри. Спробуйте трохи згодом.',
  ],
  'net.playedElsewhere': [
    'Вы вошли в эту игру в другом окне — она продолжается там.',
    'You have joined this game in another window, and it goes on there.',
    'Ви увійшли в цю гру в іншому вікні — вона триває там.',
  ],
  'net.ordersLost': [
    'Связь оборвалась, приказов не выполнено: {n}',
    'The connection broke; orders not carried out: {n}',
    'Зв’язок обірвався, наказів не виконано: {n}',
  ],
  'net.return': ['ВЕРНУТЬСЯ В ПАРТИЮ', 'RETURN TO YOUR GAME', 'ПОВЕРНУТИСЯ ДО ПАРТІЇ'],
  'net.returnToRoom': ['ВЕРНУТЬСЯ В КОМНАТУ', 'RETURN TO YOUR ROOM', 'ПОВЕРНУТИСЯ ДО КІМНАТИ'],
  'net.returnSub': [
    'комната {код} · ваше место ждёт вас',
    'room {код} · your seat is kept',
    'кімната {код} · ваше місце чекає',
  ],
  'net.noLink': [
    'Связи с партией нет: приказы не доходят.',
    'No link to the game: your orders don’t arrive.',
    'Немає зв’язку з партією: накази не доходять.',
  ],
  'net.noLinkRoom': [
    'Связи с комнатой нет. Ваше место ждёт вас ещё несколько минут.',
    'No link to the room. Your seat is kept for a few more minutes.',
    'Немає зв’язку з кімнатою. Ваше місце чекає ще кілька хвилин.',
  ],
  'net.comeBack': ['ВЕРНУТЬСЯ', 'COME BACK', 'ПОВЕРНУТИСЯ'],
  'net.comeBackToRoom': ['НЕТ СВЯЗИ · ВЕРНУТЬСЯ', 'NO LINK · COME BACK', 'НЕМАЄ ЗВ’ЯЗКУ · ПОВЕРНУТИСЯ'],
  'net.stateAway': ['НЕ НА СВЯЗИ', 'AWAY', 'НЕ НА ЗВ’ЯЗКУ'],
  'net.fewerSeats': ['Меньше мест', 'Fewer seats', 'Менше місць'],
  'net.moreSeats': ['Больше мест', 'More seats', 'Більше місць'],

  'order.notYourShips': ['не ваши корабли', 'these are not your ships', 'це не ваші кораблі'],
  'order.tooFar': ['слишком далеко', 'too far away', 'надто далеко'],
  'order.notAllShips': [
    'не все корабли смогли его выполнить',
    'not all of the ships could follow it',
    'не всі кораблі змогли його виконати',
  ],
  'order.fewPeople': [
    'на эти работы не хватает жителей',
    'there are too few people for these jobs',
    'на ці роботи бракує жителів',
  ],
  'order.manyDesigns': [
    'проектов уже слишком много — удалите лишние',
    'there are too many designs already: delete some first',
    'проєктів уже забагато — видаліть зайві',
  ],
  'order.notEnough': ['хватило не на всё', 'there was not enough for all of it', 'вистачило не на все'],
  'order.notNow': ['сейчас это невозможно', 'that is not possible now', 'зараз це неможливо'],
  'order.failed': [
    'приказ не удалось выполнить',
    'the order could not be carried out',
    'наказ не вдалося виконати',
  ],

  'site.notJson': [
    'сайт ответил не по-нашему',
    'the site gave a strange answer',
    'сайт відповів не по-нашому',
  ],
  'site.silent': ['сайт не отвечает', 'the site is not answering', 'сайт не відповідає'],
  'site.keyGone': ['ключ больше не годится', 'the key is no longer valid', 'ключ більше не годиться'],
  'site.refused': ['сайт отказал', 'the site has refused', 'сайт відмовив'],
  'site.appUnknown': [
    'сайт не знает этой игры — её надо завести в кабинете',
    'the site does not know this game: it has to be added there',
    'сайт не знає цієї гри — її треба завести в кабінеті',
  ],
  'site.codeRequired': ['код не введён', 'no code was entered', 'код не введено'],
  'site.keyUnknown': [
    'ключ больше не годится — войдите заново',
    'the key is no longer valid: sign in again',
    'ключ більше не годиться — увійдіть знову',
  ],
  'site.bad': ['код не подошёл', 'the code did not fit', 'код не підійшов'],
  'site.waiting': [
    'код ещё не подтверждён на сайте',
    'the code is not confirmed on the site yet',
    'код ще не підтверджено на сайті',
  ],
  'site.unavailable': [
    'сайт сейчас не может ответить',
    'the site can’t answer right now',
    'сайт зараз не може відповісти',
  ],
  'site.tooOften': [
    'слишком много попыток — подождите минуту',
    'too many attempts: wait a minute',
    'забагато спроб — зачекайте хвилину',
  ],

  'upload.going': ['отправляем…', 'sending…', 'надсилаємо…'],
  'upload.counted': ['засчитано сайтом', 'counted by the site', 'зараховано сайтом'],
  'upload.unsigned': [
    'принято, но без подписи — в общий список не пойдёт',
    'accepted, but not certified: it will not enter the shared list',
    'прийнято, але без підпису — до спільного списку не потрапить',
  ],
  'upload.failed': [
    'не ушло: не было связи',
    'not sent: there was no connection',
    'не пішло: не було зв’язку',
  ],
  'upload.inHall': ['в зале славы', 'in the hall of fame', 'у залі слави'],
  'upload.place': [
    'в зале славы, место {место}',
    'in the hall of fame, place {место}',
    'у залі слави, місце {место}',
  ],
} satisfies OwnTexts;

/**
 * 'bench.chosen' holds `<b>` tags and so has to go through `msgHtml`, which keeps the template's
 * tags and escapes the slots; put into `html` as a plain string, the tags would be shown as
 * letters. 'bench.reserve' begins with a space and a dot because it is a tail for another line,
 * and trimming it would glue the two together. Only the Russian 'load.stuck' shows `{где}`: a
 * template may leave out a value that it is given. Progress texts take two bare numbers, as in
 * "Waiting for textures: 12 of 40…".
 */
const LOADING_TEXTS = {
  'boot.tip': ['СОВЕТ', 'TIP', 'ПОРАДА'],
  'boot.title': ['ПРОБУЖДЕНИЕ', 'AWAKENING', 'ПРОБУДЖЕННЯ'],
  'boot.links': ['Системы выходят на связь…', 'Systems are coming online…', 'Системи виходять на зв’язок…'],
  'boot.halls': ['Открываются залы совета…', 'The council halls are opening…', 'Відчиняються зали ради…'],
  'boot.charts': ['Разворачиваются звёздные карты…', 'Star charts unfold…', 'Розгортаються зоряні карти…'],
  'boot.archives': ['Поднимаются архивы…', 'The archives are brought up…', 'Підіймаються архіви…'],
  'boot.fame': ['Пробуждается зал славы…', 'The hall of fame awakens…', 'Прокидається зала слави…'],
  'boot.dials': ['Настраиваются приборы…', 'Instruments are being tuned…', 'Налаштовуються прилади…'],
  'boot.engines': ['Прогреваются двигатели…', 'Engines are warming up…', 'Прогріваються двигуни…'],
  'boot.welcome': ['Добро пожаловать, зарвенд', 'Welcome, zarvend', 'Ласкаво просимо, зарвенде'],

  'load.title': ['РОЖДЕНИЕ ГАЛАКТИКИ', 'BIRTH OF A GALAXY', 'НАРОДЖЕННЯ ГАЛАКТИКИ'],
  'load.places': [
    'Звёзды занимают свои места…',
    'The stars are taking their places…',
    'Зорі займають свої місця…',
  ],
  'load.stars': ['Разжигаются светила…', 'Suns are being lit…', 'Розпалюються світила…'],
  'load.worlds': ['Раскручиваются миры…', 'Worlds begin to turn…', 'Розкручуються світи…'],
  'load.yards': ['Верфи спускают корабли…', 'The yards launch their ships…', 'Верфі спускають кораблі…'],
  'load.almost': ['Почти готово…', 'Almost there…', 'Майже готово…'],
  'load.begins': ['Ваша история начинается', 'Your story begins', 'Ваша історія починається'],
  'load.waiting': [
    'Ждём текстуры: дошло {есть} из {всего}…',
    'Waiting for textures: {есть} of {всего}…',
    'Чекаємо на текстури: дійшло {есть} з {всего}…',
  ],
  'load.warming': [
    'Готовим партию: {есть} из {всего}… (телефон думает дольше)',
    'Preparing the game: {есть} of {всего}… (a phone takes longer)',
    'Готуємо партію: {есть} з {всего}… (телефон думає довше)',
  ],
  'load.stuck': [
    'Прошлый запуск застрял на: {где} — нажми, чтобы скрыть',
    'The last start never finished — tap to hide this',
    'Минулий запуск не дійшов до кінця — натисніть, щоб сховати',
  ],

  'bench.measuring': ['МЕРЯЮ…', 'MEASURING…', 'ВИМІРЮЮ…'],
  'bench.scale': [
    'Проверяю разрешение отрисовки…',
    'Testing the drawing resolution…',
    'Перевіряю роздільність малювання…',
  ],
  'bench.spin': ['Проверяю качество вращения…', 'Testing the spin quality…', 'Перевіряю якість обертання…'],
  'bench.chosen': [
    'Выбрано: <b>{доля}%</b>, вращение <b>{вращение}</b>',
    'Chosen: <b>{доля}%</b>, spin <b>{вращение}</b>',
    'Обрано: <b>{доля}%</b>, обертання <b>{вращение}</b>',
  ],
  'bench.reserve': [' · запас большой', ' · plenty to spare', ' · запас великий'],
  'bench.ms': ['мс', 'ms', 'мс'],

  'radar.colonies': ['КОЛ', 'COL', 'КОЛ'],
  'radar.fleet': ['ФЛОТ', 'FLEET', 'ФЛОТ'],
  'radar.explored': ['ОТКР', 'SEEN', 'ВІДКР'],
} satisfies OwnTexts;

/**
 * A group can be reached from outside only through this table, so a new one has to be spread here
 * as well. Keys must be unique across all groups: where two groups share a key, the later spread
 * replaces the earlier row, and the compiler says nothing. The prefix doesn't tell the group,
 * since `toast.` keys stand in both `SHELL_TEXTS` and `RULE_TEXTS`, and `log.` keys in
 * `THREAT_TEXTS` and `RULE_TEXTS`; search the whole file before adding one.
 */
export const OWN_TEXTS: OwnTexts = {
  ...SHELL_TEXTS,
  ...HUD_TEXTS,
  ...THREAT_TEXTS,
  ...COLONY_TEXTS,
  ...FLEET_TEXTS,
  ...YARD_TEXTS,
  ...SCIENCE_TEXTS,
  ...POWER_TEXTS,
  ...RULE_TEXTS,
  ...NETWORK_TEXTS,
  ...LOADING_TEXTS,
};

/**
 * These positions must follow the order of the `OwnTexts` tuple. If two were exchanged, everything
 * would still compile, and players would read the wrong language. The `Record` over `LangCode`
 * makes the compiler ask for a place as soon as a language is added, and the type `0 | 1 | 2`
 * keeps each place inside the tuple. A fourth language therefore needs a wider tuple, a wider
 * union here and a fourth text in every row.
 */
const PLACES: Readonly<Record<LangCode, 0 | 1 | 2>> = { ru: 0, en: 1, uk: 2 };

/**
 * Gives the template as written, with its slots still open: `ownText('en', 'fleet.speed')` is "💨
 * speed {n}". An unknown key gives `undefined` and not the key or the Russian text, so the caller
 * can tell that there is nothing here and choose what to do next.
 */
export function ownText(language: LangCode, key: string): string | undefined {
  // The check comes first because the place would otherwise be read from `undefined` for an
  // unknown key, and that throws. The table's type hides this, as it promises a row for any
  // string. `Object.hasOwn` looks at the table's own keys only, so a name that every object
  // inherits, such as `toString`, counts as unknown too.
  return Object.hasOwn(OWN_TEXTS, key) ? OWN_TEXTS[key][PLACES[language]] : undefined;
}
