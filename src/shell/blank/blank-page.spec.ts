/*
 * Checks what the blank page does with its route data: start a flow or open a tab. A helper
 * renders the page with spies for both services and a real AppState, then returns the spies.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { FlowService } from '@core/flow/flow-service';
import { PageService } from '@core/pages/page-service';
import { AppState } from '@core/state/app-state';
import { BlankPage, type FlowRouteData } from './blank-page';

const $loginUser = { loginName: 'l.chen' };

function show(data: FlowRouteData) {
  vi.useFakeTimers();
  const [navigate, openTab] = [vi.fn(), vi.fn()];
  TestBed.configureTestingModule({
    providers: [
      { provide: ActivatedRoute, useValue: { snapshot: { data } } },
      { provide: FlowService, useValue: { navigate } },
      { provide: PageService, useValue: { openTab } },
    ],
  });
  // The context must be filled before the page is rendered, since the templates are resolved as
  // soon as its view is ready.
  Object.assign(TestBed.inject(AppState).context, { $loginUser });
  TestBed.createComponent(BlankPage).detectChanges();
  vi.runAllTimers();
  return { navigate, openTab };
}

it('starts the flow of its route with the payload filled from the context, and lists stay lists', () => {
  const { navigate } = show({
    flowNodePath: 'Count',
    hideNavigationBar: true,
    payload: { team: { names: ['${$loginUser.loginName}', 'm.berger'], size: 2 } },
    headers: { $loginUser: 'nobody' },
  });
  // The context's $loginUser replaces the 'nobody' of the route, and size stays a number. The
  // literal header key matches only while the constant's value equals its name.
  expect(navigate).toHaveBeenCalledExactlyOnceWith(
    'Count',
    { team: { names: ['l.chen', 'm.berger'], size: 2 } },
    { $loginUser, HIDE_NAVIGATION_BAR_HEADER_KEY: true },
  );
});

it('opens a tab where its route names a page and no flow', () => {
  const { navigate, openTab } = show({ pagePath: 'stock', route: 'side' });
  expect(openTab).toHaveBeenCalledExactlyOnceWith('', 'stock', 'side', expect.anything(), {});
  expect(navigate).not.toHaveBeenCalled();
});
