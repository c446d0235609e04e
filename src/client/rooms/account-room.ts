import type { Markup } from '../../lang';

/** The owner of this device's key, as the studio's site names him. */
export interface SiteUser {
  readonly id: string | number;
  readonly name?: string;
  readonly login?: string;
}

/** A final score with the signature of the room's server, and what the hall may tell of the party. */
export interface CertifiedScore {
  readonly счёт: number;
  readonly ts: number;
  readonly nonce: string;
  readonly подпись: string;
  readonly подробности?: { readonly раса: string | null; readonly год: number | null };
}

export type UploadStage = 'идёт' | 'засчитано' | 'безПодписи' | 'неУшло' | 'вЗале';

/** What the studio account offers the other rooms. */
export interface AccountRoom {
  /** Whom the site has named in this run. */
  КАБИНЕТ: { readonly человек: SiteUser | null };
  /** The account's part of the settings page, and its buttons. */
  kabinet(): Markup;
  завестиКабинет(): void;
  /** Ends a sign-in that waits for the player's confirmation on the site. */
  кабинетЭкранЗакрыть(): void;
  кабинетВершина(): Promise<unknown>;
  кабинетКлюч(): string | null;
  /** Ends when the key that this device keeps is there, as far as it can be read. */
  deviceKeyRead: Promise<void>;
  /** Goes on with a sign-in whose page has ended. */
  resumeSignIn(): void;
  кабинетКтоЯ(): Promise<SiteUser | null>;
  кабинетСвестиДостижения(): Promise<unknown>;
  кабинетОтправитьИтог(
    score: CertifiedScore,
  ): Promise<{ readonly ok?: unknown; readonly verified?: unknown } | null>;
  кабинетЗаписатьОтправку(
    stage: UploadStage,
    score?: number | null,
    more?: Readonly<Record<string, unknown>> | null,
  ): unknown;
  наполнитьОбщийЗал(): void;
}
