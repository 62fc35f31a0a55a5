/*
 * Checks that the quick find source works out its address at each read, from the server option in
 * the app state, until an address is assigned to it, which then wins.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { DataService } from '@core/services/data-service';
import { FlowMessage } from '@core/records/flow-message';
import { AppState } from '@core/state/app-state';
import { VelkorNextBaseResource } from './resource';

it('searches go to the server of the sign-in, until they are given an address of their own', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
  const resource = TestBed.runInInjectionContext(() => new VelkorNextBaseResource());
  const { backEnd } = resource.getResource<DataService>(new FlowMessage(), {}, 'WMSDataSource');
  const state = TestBed.inject(AppState);
  // The same backEnd object is read again after each change of host, so an address worked out once
  // at creation would fail the second expectation.
  const address = (host: string) => {
    state.serverOption = { settings: { host, port: 80 } };
    return [backEnd.httpMethod, backEnd.baseUrl];
  };
  expect(address('north')).toEqual(['Post', 'http://north:80/api/quickFind']);
  expect(address('south')).toEqual(['Post', 'http://south:80/api/quickFind']);
  backEnd.baseUrl = 'https://stock/find';
  expect(address('north')).toEqual(['Post', 'https://stock/find']);
});
