/*
 * Drives tabs through the real routes and providers: pages are opened and closed through the page
 * service, shown by router navigation, and judged by the input that stands in the document. The
 * first two tests follow the views and their data over switching, closing and leaving the main
 * page; the last follows the bookkeeping alone, with the messages sent and the stored data.
 */
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { AppMessageReceiver } from '@core/events/message-receiver';
import { pause } from '@core/events/timing';
import { MAIN_PAGE, PageService, routePath } from '@core/pages/page-service';
import type { NavLink } from '@core/pages/tabs';
import { FlowMessage } from '@core/records/flow-message';
import { NativeAction } from '@core/records/native-action';
import { draw } from '@testing/page-screen';
import { appProviders } from '../providers';

const { Open_Tab, Close_Tab } = NativeAction;
const [PALLET, RECEIPT] = ['LPNPage', 'ReceiptIdPage'].map(page =>
  routePath(MAIN_PAGE, `VelkorNextHandset.KVR.page:${page}`),
);

let pages: PageService;
let router: Router;

beforeEach(async () => {
  TestBed.configureTestingModule({ providers: [...appProviders.providers, provideHttpClientTesting()] });
  // This first navigation is needed: the main page's route matches only once the router has
  // navigated, and without it every tab address would end at the login page.
  const { fixture } = await RouterTestingHarness.create('/');
  fixture.autoDetectChanges();
  pages = TestBed.inject(PageService);
  router = TestBed.inject(Router);
});

/** Goes to a tab as a tab bar would, and gives the entry of its page. */
async function show({ path, queryParams }: NavLink): Promise<HTMLInputElement> {
  await router.navigate([path], { queryParams });
  draw();
  return document.querySelector<HTMLInputElement>('main-page .tab-page input')!;
}

/**
 * Relies on a new tab standing last among the links, so it fits only a page that has no tab there
 * yet.
 */
function open(path: string, body?: object): NavLink {
  pages.openTab('Tab', path, undefined, new FlowMessage(), body);
  return pages.findNavLinks().at(-1)!;
}

it('keeps the view of a tab while another is shown, and lets go of it with the tab', async () => {
  const body = { LPN: 'P1' };
  const [pallet, receipt] = [open(PALLET, body), open(RECEIPT)];
  // Changed after the tab was opened: that tab must still show P1, and only the one opened later
  // from the same object shows P2.
  body.LPN = 'P2';
  const entry = await show(pallet);
  expect(entry.value).toBe('P1');
  expect((await show(receipt)).name).toBe('code');
  // The very same element must come back, which a page built anew with an equal value would not
  // satisfy.
  expect(await show(pallet)).toBe(entry);

  await show(receipt);
  pages.closeTab(pallet);
  await pause();
  expect((await show(open(PALLET, body))).value).toBe('P2');
});

it('shows a tab again after the main page was left from it', async () => {
  const [pallet, receipt] = [open(PALLET, { LPN: 'P1' }), open(RECEIPT)];
  await show(pallet);
  // The empty address redirects to the login page, so the main page is left while both tabs stay
  // open.
  await router.navigate(['/']);
  await show(receipt);
  expect((await show(pallet)).value).toBe('P1');
  expect(document.querySelectorAll('main-page')).toHaveLength(1);
});

it('has one tab for a page in each outlet, and tells of all that open and close', async () => {
  const heard: string[] = [];
  const receiver = TestBed.inject(AppMessageReceiver);
  receiver.addListener(Open_Tab, ({ response }) => heard.push(`+${response.data.title}`), {});
  receiver.addListener(Close_Tab, ({ response }) => heard.push(`-${response.data.closeNavItem.title}`), {});
  pages.openTab('Pallet', PALLET, 'side');
  pages.openTab('Again', PALLET, 'side');
  pages.openTab('Receipt', RECEIPT, 'side');
  // Copied, so that both links are still at hand once the outlet's tabs are closed.
  const tabs = [...pages.findNavLinks('side')];
  expect([tabs.map(({ route }) => route), pages.findNavLinks()]).toEqual([['side', 'side'], []]);

  pages.closeTabs('side');
  // A link whose tab is already gone gives -1, and adds no second "-Pallet" to the messages below.
  expect(pages.closeTab(tabs[0], 'side')).toBe(-1);
  // Opening the page again is announced too, but under the title of the tab it already has:
  // "+Pallet" twice, never "+Again".
  await vi.waitFor(() => expect(heard).toEqual(['+Pallet', '+Pallet', '+Receipt', '-Pallet', '-Receipt']));
  expect(tabs.map(({ queryParams }) => pages.retriveTabData(queryParams.dataKey))).toEqual([
    undefined,
    undefined,
  ]);
});
