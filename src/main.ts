import { Component } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';

@Component({ selector: 'app-root', template: 'terminal' })
class AppRoot {}

void bootstrapApplication(AppRoot);
