interface Window {
  /** What a test can read of the desktop shell's stand-in. */
  desktopShell: { printed: { printer: string; content: string }[] };
}
