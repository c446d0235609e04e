/** The words of the loading window in the player's language, for it shows before any dictionary is there. */

/** What the game keeps the player's settings under. */
const SETTINGS = 'zvd_settings_v1';

/** By the Russian words, which may stand inside a longer text. */
const WORDS: Readonly<Record<string, readonly [en: string, uk: string]>> = {
  'ЗАРВЕНД ГАЛАКТИКИ: КВАРНИС': ['ZARVEND OF THE GALAXY: KVARNIS', 'ЗАРВЕНД ГАЛАКТИКИ: КВАРНИС'],
  ЗАРВЕНД: ['ZARVEND OF', 'ЗАРВЕНД'],
  ГАЛАКТИКИ: ['THE GALAXY', 'ГАЛАКТИКИ'],
  ПРОБУЖДЕНИЕ: ['AWAKENING', 'ПРОБУДЖЕННЯ'],
  СОВЕТ: ['TIP', 'ПОРАДА'],
  'Системы выходят на связь…': ['Systems are coming online…', 'Системи виходять на зв’язок…'],
  'Проверяю обновление…': ['Checking for an update…', 'Перевіряю оновлення…'],
  'Обновление готово': ['The update is ready', 'Оновлення готове'],
  'Загрузка:': ['Loading:', 'Завантаження:'],
  'Обновление:': ['Update:', 'Оновлення:'],
  'Скачиваю корабли:': ['Downloading ships:', 'Завантажую кораблі:'],
  'Корабли:': ['Ships:', 'Кораблі:'],
  'Новые картинки:': ['New pictures:', 'Нові картинки:'],
  ' из ': [' of ', ' з '],
  ' МБ': [' MB', ' МБ'],
  ' КБ': [' KB', ' КБ'],
  'Нужно обновление, а скачать его не вышло.': [
    'An update is needed, but it could not be downloaded.',
    'Потрібне оновлення, але завантажити його не вдалося.',
  ],
  'файл пришёл битым:': ['a file arrived broken:', 'файл прийшов пошкодженим:'],
  'нет скачанного файла:': ['a downloaded file is missing:', 'немає завантаженого файлу:'],
  'скачанное не читается:': ['the download is unreadable:', 'завантажене не читається:'],
  'Сервер не отвечает.': ['The server is not answering.', 'Сервер не відповідає.'],
  Повторить: ['Try again', 'Повторити'],
  'Этот браузер слишком старый для игры. Обновите его.': [
    'This browser is too old for the game. Please update it.',
    'Цей браузер застарий для гри. Оновіть його.',
  ],
  'Не удалось собрать игру. Закройте и откройте её заново.': [
    'The game could not be put together. Close it and open it again.',
    'Не вдалося зібрати гру. Закрийте й відкрийте її знову.',
  ],
};

const language = playerLanguage();

export function bootWords(russian: string): string {
  if (language === 'ru') return russian;
  const place = language === 'uk' ? 1 : 0;
  return Object.entries(WORDS).reduce((text, [words, own]) => text.split(words).join(own[place]), russian);
}

/** The page comes in Russian. */
export function translateBootPage(): void {
  document.documentElement.lang = language;
  document.title = bootWords(document.title);
  const texts = document.createTreeWalker(document.getElementById('screen-loading')!, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) texts.currentNode.nodeValue = bootWords(texts.currentNode.nodeValue ?? '');
}

/** The chosen language, or the first of the device that the game speaks. */
function playerLanguage(): string {
  const isSpoken = (code: unknown) => code === 'ru' || code === 'uk' || code === 'en';
  try {
    const { lang } = JSON.parse(localStorage.getItem(SETTINGS) ?? '{}');
    if (isSpoken(lang)) return lang;
  } catch {
    // A device without a store still has a language.
  }
  return navigator.languages.map((tag) => tag.toLowerCase().slice(0, 2)).find(isSpoken) ?? 'en';
}
