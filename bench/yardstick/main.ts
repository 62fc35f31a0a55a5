/*
 * Draws a small sign-in form with a server list, a login name and a password. The cursor starts in
 * the login name, and Enter there moves it to the password without sending anything. The bench
 * finds the fields by their `name` and the server list by its element, so these have to stay as
 * they are.
 */
import {
  Component,
  provideZoneChangeDetection,
  type AfterViewInit,
  type ElementRef,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { bootstrapApplication } from '@angular/platform-browser';

/** What the same framework needs for a page that does nothing: the terminal is measured beside it. */
@Component({
  selector: 'app-root',
  imports: [FormsModule, MatButton, MatFormField, MatInput, MatLabel, MatOption, MatSelect],
  template: `
    <form>
      <mat-form-field>
        <mat-label>Server</mat-label>
        <mat-select name="server" [(ngModel)]="server">
          @for (option of servers; track option) {
            <mat-option [value]="option">{{ option }}</mat-option>
          }
        </mat-select>
      </mat-form-field>
      <mat-form-field>
        <mat-label>Login Name</mat-label>
        <input
          #name
          matInput
          name="loginName"
          [(ngModel)]="loginName"
          (keydown.enter)="moveOn($event, password)"
        />
      </mat-form-field>
      <mat-form-field>
        <mat-label>Password</mat-label>
        <input #password matInput name="password" [(ngModel)]="passwordText" />
      </mat-form-field>
      <button mat-flat-button>Log in</button>
    </form>
  `,
})
class Yardstick implements AfterViewInit {
  /**
   * `server` has to be one of these, so that the list shows a text: the bench takes the first
   * screen as usable only once it does.
   */
  readonly servers = ['North', 'South'];
  server = 'North';
  loginName = '';
  passwordText = '';
  private readonly name = viewChild.required<ElementRef<HTMLInputElement>>('name');

  ngAfterViewInit(): void {
    // The bench types its first keys without tapping a field, so they arrive only if the cursor is
    // already here.
    this.name().nativeElement.focus();
  }

  moveOn(event: Event, next: HTMLInputElement): void {
    // Enter in a text field would otherwise also submit the form through its button.
    event.preventDefault();
    next.focus();
  }
}

void bootstrapApplication(Yardstick, {
  providers: [provideZoneChangeDetection({ eventCoalescing: true, runCoalescing: true })],
});
