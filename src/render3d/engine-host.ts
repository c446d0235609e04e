/** What the model engine asks of the application around it; whatever is absent is done without. */
export interface ModelEngineHost {
  /** Renewed copies of model files: an unpacked one kept here, or the plain one on the update server. */
  update?: {
    модель?(path: string): Promise<string | null | undefined>;
    адресМодели?(path: string): string | null | undefined;
  };
  journal?(from: string, what: string, more?: unknown): void;
}

/** Filled by the shell at start. */
export const modelEngineHost: ModelEngineHost = {};

export function noteInJournal(from: string, what: string, more?: unknown): void {
  modelEngineHost.journal?.(from, what, more);
}
