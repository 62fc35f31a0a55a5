/*
 * Starts the application with its providers and logs a failed start.
 */
import { bootstrapApplication } from '@angular/platform-browser';
import { AppRoot } from '@shell/app-root';
import { appProviders } from '@shell/providers';

bootstrapApplication(AppRoot, appProviders).catch(failure => console.error(failure));
