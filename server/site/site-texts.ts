/** The words of the studio's site, in the languages of the game. */
import type { IncomingMessage } from 'node:http';

/**
 * The model for the other languages: its keys make up `SiteTexts`, so a text is added here first,
 * and the compiler then asks for it in the others. Some keys are more than labels: `account` and
 * `hall` are also places in the navigation, and a page's notice is named by its key.
 */
const ru = {
  title: 'Кабинет BRUMEL',
  account: 'Кабинет',
  hall: 'Зал славы',
  play: 'Играть',
  accountSub: 'Достижения и открытые расы на всех ваших устройствах',
  signIn: 'Войти',
  signInHint: 'Есть кабинет?',
  signUp: 'Завести кабинет',
  signUpHint: 'Впервые здесь?',
  signOut: 'Выйти',
  name: 'Имя',
  nameHint: 'От 3 до 24 букв и цифр. Под ним вас увидят в зале славы.',
  password: 'Пароль',
  passwordHint: 'Не короче 8 знаков.',
  codeTitle: 'Подтвердить устройство',
  codeHint: 'В игре откройте Настройки → Кабинет BRUMEL. Она покажет код: введите его здесь.',
  codeWarning: 'Вводите только код, который показала ваша игра.',
  code: 'Код из игры',
  confirm: 'Подтвердить',
  devices: 'Ваши устройства',
  noDevices: 'Пока ни одного.',
  linkedSince: 'подключено',
  lastUsed: 'последний раз',
  revoke: 'Отвязать',
  hallTitle: 'Общий зал славы',
  hallSub: 'Итоги сетевых партий всех, кто вошёл через сайт',
  hallEmpty: 'Пока пусто. Сыграйте партию по сети — и её итог появится здесь.',
  year: 'год',
  linked: 'Готово: игра на вашем устройстве сейчас сама это заметит.',
  revoked: 'Устройство отвязано, и в других браузерах вы вышли из кабинета.',
  othersPage:
    'Та страница была открыта для другого кабинета, поэтому ничего не сделано. Сейчас вы вошли в этот.',
  wrongPassword: 'Имя или пароль не подошли.',
  badName: 'Имя: от 3 до 24 букв и цифр, внутри можно пробел, точку, дефис и апостроф.',
  shortPassword: 'Пароль должен быть не короче 8 знаков и не длиннее 200.',
  nameTaken: 'Это имя уже занято.',
  badCode: 'Такого кода нет, или он истёк. Возьмите в игре новый.',
  tooOften: 'Слишком много попыток. Подождите немного и попробуйте снова.',
  unavailable: 'Сайт сейчас не может ответить. Попробуйте через минуту.',
  again: 'Попробовать снова',
};

/**
 * The values count as plain strings because `ru` isn't declared `as const`; with that, every
 * translation would have to equal the Russian words.
 */
export type SiteTexts = Readonly<typeof ru>;
/**
 * Taken from the keys of `TEXTS`, so a language added there also becomes valid here, and
 * `LANGUAGE_NAMES` won't compile until it has a name for it.
 */
export type SiteLanguage = keyof typeof TEXTS;

/**
 * The lengths told here, 3 to 24 for names and 8 to 200 for passwords, stand in all three
 * languages, and the upper ones also in the `maxlength` of the fields. Whoever changes a limit
 * must change it in all these places.
 */
const en: SiteTexts = {
  title: 'BRUMEL account',
  account: 'Account',
  hall: 'Hall of fame',
  play: 'Play',
  accountSub: 'Your achievements and unlocked races on every device',
  signIn: 'Sign in',
  signInHint: 'Have an account?',
  signUp: 'Create an account',
  signUpHint: 'New here?',
  signOut: 'Sign out',
  name: 'Name',
  nameHint: '3 to 24 letters and digits. The hall of fame shows it.',
  password: 'Password',
  passwordHint: 'At least 8 characters.',
  codeTitle: 'Confirm a device',
  codeHint: 'In the game open Settings → BRUMEL account. It shows a code: enter it here.',
  codeWarning: 'Enter only a code that your own game shows.',
  code: 'Code from the game',
  confirm: 'Confirm',
  devices: 'Your devices',
  noDevices: 'None yet.',
  linkedSince: 'linked',
  lastUsed: 'last used',
  revoke: 'Unlink',
  hallTitle: 'Shared hall of fame',
  hallSub: 'Network game results of everyone signed in via the site',
  hallEmpty: 'Empty so far. Play a network game, and its result will appear here.',
  year: 'year',
  linked: 'Done: the game on your device will notice by itself.',
  revoked: 'The device is unlinked, and you are signed out in all other browsers.',
  othersPage: 'That page belonged to another account, so nothing was done. This account is signed in now.',
  wrongPassword: 'The name or the password did not fit.',
  badName: 'Name: 3 to 24 letters and digits, with spaces, dots, hyphens and apostrophes inside.',
  shortPassword: 'The password needs 8 to 200 characters.',
  nameTaken: 'This name is taken.',
  badCode: 'There is no such code, or it has expired. Take a new one in the game.',
  tooOften: 'Too many attempts. Wait a little and try again.',
  unavailable: 'The site can’t answer right now. Please try again in a minute.',
  again: 'Try again',
};

/**
 * The apostrophe inside words is the letter ʼ, not a quotation mark, so a search with the usual
 * key won't find them. The test of a lost database looks for the beginning of `unavailable` in
 * these words.
 */
const uk: SiteTexts = {
  title: 'Кабінет BRUMEL',
  account: 'Кабінет',
  hall: 'Зала слави',
  play: 'Грати',
  accountSub: 'Досягнення та відкриті раси на всіх ваших пристроях',
  signIn: 'Увійти',
  signInHint: 'Маєте кабінет?',
  signUp: 'Створити кабінет',
  signUpHint: 'Уперше тут?',
  signOut: 'Вийти',
  name: 'Імʼя',
  nameHint: 'Від 3 до 24 літер і цифр. Під ним вас побачать у залі слави.',
  password: 'Пароль',
  passwordHint: 'Щонайменше 8 знаків.',
  codeTitle: 'Підтвердити пристрій',
  codeHint: 'У грі відкрийте Налаштування → Кабінет BRUMEL. Вона покаже код: введіть його тут.',
  codeWarning: 'Вводьте лише код, який показала ваша гра.',
  code: 'Код із гри',
  confirm: 'Підтвердити',
  devices: 'Ваші пристрої',
  noDevices: 'Поки жодного.',
  linkedSince: 'підключено',
  lastUsed: 'востаннє',
  revoke: 'Відвʼязати',
  hallTitle: 'Спільна зала слави',
  hallSub: 'Підсумки мережевих партій усіх, хто увійшов через сайт',
  hallEmpty: 'Поки порожньо. Зіграйте партію мережею — і її підсумок зʼявиться тут.',
  year: 'рік',
  linked: 'Готово: гра на вашому пристрої зараз сама це помітить.',
  revoked: 'Пристрій відвʼязано, і в інших браузерах ви вийшли з кабінету.',
  othersPage:
    'Ту сторінку було відкрито для іншого кабінету, тому нічого не зроблено. Зараз ви увійшли в цей.',
  wrongPassword: 'Імʼя або пароль не підійшли.',
  badName: 'Імʼя: від 3 до 24 літер і цифр, усередині можна пробіл, крапку, дефіс і апостроф.',
  shortPassword: 'Пароль має бути від 8 до 200 знаків.',
  nameTaken: 'Це імʼя вже зайняте.',
  badCode: 'Такого коду немає, або він збіг. Візьміть у грі новий.',
  tooOften: 'Забагато спроб. Зачекайте трохи й спробуйте ще раз.',
  unavailable: 'Сайт зараз не може відповісти. Спробуйте за хвилину.',
  again: 'Спробувати знову',
};

/**
 * The keys are language codes in their own right: they go into the `lang` of the page, the
 * `?language=` links and the date formatter. They must be two small letters, since `siteLanguage`
 * cuts every wish down to that and would never find a longer one.
 */
export const TEXTS = { ru, en, uk };

/**
 * The header is as long as the sender likes; entries after the twentieth are not looked at, which
 * bounds the work for each request.
 */
const MOST_WISHES = 20;

/** The one chosen on the site, else the first of the browser's that the site speaks. */
export function siteLanguage(request: IncomingMessage, chosen: string | undefined): SiteLanguage {
  // The chosen language stands first, so it wins if the site has it; undefined or unknown, it is
  // passed over. A missing header becomes one empty wish, which matches nothing and leads to
  // English.
  const wishes = [chosen, ...String(request.headers['accept-language'] ?? '').split(',', MOST_WISHES)];
  // Weights are not read: the order in the header decides. From `de-DE, uk-UA;q=0.8, en` come
  // `de`, `uk` and `en`, and the first known is `uk`. Trimming must come before the cut, or the
  // space after a comma would take one of the two letters.
  const known = wishes.map((wish) => wish?.trim().slice(0, 2).toLowerCase()).find(isLanguage);
  return known ?? 'en';
}

/**
 * Besides checking, it narrows the type: thanks to it `find` above gives a `SiteLanguage` and not
 * just a string.
 */
export function isLanguage(value: string | undefined): value is SiteLanguage {
  // Only the table's own keys count. With `in`, inherited names such as `constructor` would pass
  // for languages and give no texts.
  return value !== undefined && Object.hasOwn(TEXTS, value);
}
