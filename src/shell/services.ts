/** Loading this file enters every service in the registry, in the order in which they are created. */
import { putFirst } from '@core/registry/service-registry';
import '@core/flow/flow-service';
import '@core/services/form-service';
import '@core/services/util-service';
import '@core/services/data-service';
import '@platform/storage-service';
import '@platform/device-services';
import '@platform/schedule-service';
import '@platform/messaging/messaging-service';
import '@projects/registrations';

// A service enters when its file loads, which for the runtime's is whenever a page first needs it.
putFirst(
  [
    ...['art', 'page', 'form', 'util', 'data'],
    ...[
      'storage',
      'bluetooth',
      'file',
      'network',
      'media',
      'keyboard',
      'print',
      'phone',
      'scan',
      'schedule',
      'vibration',
    ].map(device => `crossplatform.${device}`),
    'Messaging',
  ].map(name => `Runtime.pub.${name}.service`),
);
