/** What the instruments for testers offer. */
export interface DiagnosticsRoom {
  /** The button of the settings page that measures the device. */
  wireBenchmarkButton(): void;
}
