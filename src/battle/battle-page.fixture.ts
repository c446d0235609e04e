/** What the browser test of the battle screen needs on its page. */
export { watchKeyWalks } from '../client/keys';
export { neighbours } from '../client/rooms';
export { host } from '../rules/host';
export { G, setG, setSettings } from '../rules/state';
export { keepBattleOn, showBattleReport } from './battle-screen';
export { отчётСоСвоейСтороны } from './own-side';
export { battleView } from './view-api';
export { wireHandover } from './view3d/camera-handover';
export { newDirector } from './view3d/director';
