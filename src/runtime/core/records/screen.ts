import { Breakpoints } from '@angular/cdk/layout';

/** The breakpoints the terminal tells apart; the first that matches wins. */
export const ScreenBreakpoints: readonly string[] = [
  Breakpoints.HandsetPortrait,
  Breakpoints.TabletPortrait,
  Breakpoints.WebPortrait,
  Breakpoints.HandsetLandscape,
  Breakpoints.TabletLandscape,
  Breakpoints.WebLandscape,
];

const orientations = ['portrait', 'landscape'];
const devices = ['handset-screen', 'tablet-screen', 'web-screen'];

/** From breakpoint to the two classes on the root element and on every overlay. */
export const ScreenClassMap: ReadonlyMap<string, readonly string[]> = new Map(
  ScreenBreakpoints.map((breakpoint, i) => [breakpoint, [devices[i % 3], orientations[Math.floor(i / 3)]]]),
);
