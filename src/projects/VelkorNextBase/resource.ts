import { Injector, inject, runInInjectionContext } from '@angular/core';
import type { FlowMessage } from '@core/records/flow-message';
import { DataService } from '@core/services/data-service';
import { AppState } from '@core/state/app-state';
import { ProjectResource } from '../warehouse/client/project-resource';
import { requestHeaders, serverAddress } from '../warehouse/client/request-headers';

/** Queries and counts are signed with this path alike. */
const QUICK_FIND = '/api/quickFind';

export class VelkorNextBaseResource extends ProjectResource {
  private readonly injector = inject(Injector);
  private readonly appState = inject(AppState);

  override createResource(_message: FlowMessage, _params: unknown, name: string): DataService | null {
    return name === 'WMSDataSource' ? this.wmsDataSource() : null;
  }

  /** The quick find of the warehouse server that the operator is signed in to at the time, until it is given another. */
  private wmsDataSource(): DataService {
    const { context } = this.appState;
    const source = runInInjectionContext(this.injector, () => new DataService());
    let given: string | undefined;
    source.backEnd = {
      get baseUrl() {
        return given ?? serverAddress(context) + QUICK_FIND;
      },
      set baseUrl(address) {
        given = address;
      },
      httpMethod: 'Post',
      headerBuilder: () => requestHeaders(context, QUICK_FIND),
    };
    return source;
  }
}
