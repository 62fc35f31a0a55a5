/*
 * Checks what importing the services leaves in the registry: the exact order of the node paths,
 * and that the injector can create what each one stands for.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ServiceRegistry } from '@core/registry/service-registry';
// As a page does that needs one of them before its turn.
import '@platform/messaging/messaging-service';
import './services';

const devices = 'storage bluetooth file network media keyboard print phone scan schedule vibration'.split(
  ' ',
);
const ofProjects = (kind: string) =>
  ['VelkorNextBase', 'VelkorNextHandset', 'OrlendReceivingNextHandset'].map(name => `${name}.KVR.${kind}`);

/**
 * The order counts, not just the content: 5 general services, 11 devices, messaging, 3 flows, the
 * design service, then 3 services and 3 resources make 27.
 */
const all = [
  ...['art', 'page', 'form', 'util', 'data'].map(name => `Runtime.pub.${name}.service`),
  ...devices.map(name => `Runtime.pub.crossplatform.${name}.service`),
  'Runtime.pub.Messaging.service',
  ...ofProjects('flow'),
  'app.design.service',
  ...ofProjects('service'),
  ...ofProjects('resource'),
];

it('enters all 27 services in their order, and each can be created', () => {
  // Other tests enter services of their own.
  const entered = [...ServiceRegistry].filter(([nodePath]) =>
    /^(Runtime|Velkor|Orlend|app\.)/.test(nodePath),
  );
  // Messaging was imported first, yet must stand seventeenth, which holds only if the runtime's
  // services are moved into place afterwards.
  expect(entered.map(([nodePath]) => nodePath)).toEqual(all);
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
  // A set drops repeats, so two entries that share one instance would fail as well.
  expect(new Set(entered.map(([, token]) => TestBed.inject(token))).size).toBe(27);
});
