import { Component, input } from '@angular/core';

/** The ink plate with a ring: turning, or filled as far as the work has got. */
@Component({
  selector: 'busy-plate',
  template: `
    <svg
      class="loaderBackground"
      viewBox="0 0 72 72"
      role="progressbar"
      aria-valuemin="0"
      aria-valuemax="100"
      [attr.aria-valuenow]="percent()"
    >
      <circle class="track" cx="36" cy="36" r="31.5" />
      <circle
        class="done"
        cx="36"
        cy="36"
        r="31.5"
        pathLength="100"
        [class.turning]="percent() === undefined"
        [style.stroke-dasharray]="(percent() ?? 25) + ' 100'"
      />
    </svg>
    @if (message()) {
      <h3>{{ message() }}</h3>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      box-sizing: border-box;
      min-width: 136px;
      max-width: 280px;
      padding: 32px;
      border-radius: 4px;
      outline: 0;
      background: var(--ink);
      color: var(--on-ink);
      text-align: center;
    }

    svg {
      width: 72px;
      height: 72px;
      vertical-align: top;
    }

    circle {
      fill: none;
      stroke: var(--ink-line);
      stroke-width: 9;
      transform: rotate(-90deg);
      transform-origin: center;
    }

    .done {
      stroke: var(--on-ink);
    }

    .turning {
      animation: turn 1s linear infinite;
    }

    h3 {
      margin: 20px 0 0;
      font-size: 18px;
      font-weight: 700;
    }

    @keyframes turn {
      to {
        transform: rotate(270deg);
      }
    }
  `,
})
export class BusyPlate {
  readonly percent = input<number>();
  readonly message = input<string>();
}
