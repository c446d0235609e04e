/** The door to a room for all who play in it: enter, speak, come back over a new link, leave. */
export { сетьИдёт, сетьОтправить } from '../link';
export { сетьПодключиться } from './entering';
export { leaveEndedParty } from './party-end';
export { сетьВыйти } from './wanted-room';
export { comeBack } from './way-back';
