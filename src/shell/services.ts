/** Loading this file enters every service in the registry, in the order in which they are created. */
import '@core/flow/flow-service';
import '@core/services/form-service';
import '@core/services/util-service';
import '@core/services/data-service';
import '@platform/storage-service';
import '@platform/device-services';
import '@platform/schedule-service';
import '@projects/registrations';
