/*
 * Opens the photo gallery in a dialog and follows pictures from the camera into the list that the
 * caller gets back. The promise of `openGallery` settles only when the dialog closes, so a test
 * keeps it, works the buttons and awaits it last. In the browser a fake camera of Chromium gives
 * the picture; in the phone shell the shell does.
 */
import type { Page } from '@playwright/test';
import { findChromium } from './chromium';
import { expect, test, type Workbench } from './workbench';

test.use({
  permissions: ['camera'],
  launchOptions: { executablePath: findChromium(), args: ['--use-fake-device-for-media-stream'] },
});

/** Gives the slots as the caller finds them when the gallery is closed. */
const openGallery = (workbench: Workbench, settings: object) =>
  workbench.run(async ({ common, inZone }, settings) => {
    // The settings come last, so a `listData` among them replaces the empty one. The list is read
    // from `body` after the dialog has closed, when the gallery has done its work on it.
    const body = { listData: [], ...settings };
    const gallery = common.resolveComponent('Widget.pub.component:GalleryComponent');
    await inZone(() => common.showBasicConfirmModal(gallery, 'Photos', { isolate: true, body }));
    return body.listData as { src?: string; scheme: string }[];
  }, settings);

/** Waits for the camera's picture, and gives what tells whether the camera is still on. */
async function viewfinder(page: Page) {
  const video = page.locator('video');
  // The time of the video moves on only once the camera delivers, so from here on there is a
  // picture to take.
  await expect
    .poll(() => video.evaluate(({ currentTime }: HTMLVideoElement) => currentTime))
    .toBeGreaterThan(0);
  // Holds on to the track itself, as the video leaves the page together with the camera and could
  // not be asked any more.
  const track = await video.evaluateHandle(
    ({ srcObject }: HTMLVideoElement) => (srcObject as MediaStream).getTracks()[0],
  );
  return () => track.evaluate(({ readyState }) => readyState);
}

test('the camera takes a picture, and is let go with OK as with Cancel', async ({ workbench, page }) => {
  const closed = openGallery(workbench, {});
  const slots = page.locator('.slot');
  // Cancel comes first and leaves the one empty slot. OK then fills it, and a new empty one
  // follows, which makes two.
  for (const [button, count] of Object.entries({ Cancel: 1, OK: 2 })) {
    await workbench.press('Taking photo');
    const camera = await viewfinder(page);
    expect(await camera()).toBe('live');
    await workbench.press(button);
    await expect.poll(camera).toBe('ended');
    await expect(page.locator('widget-camera')).toHaveCount(0);
    await expect(slots).toHaveCount(count);
  }

  await workbench.press('Preview');
  // The browser's fake camera shows a green picture; a blank canvas would be black.
  const green = await page.locator('photo-preview img').evaluate(async (photo: HTMLImageElement) => {
    // An image that is not decoded yet would leave the canvas blank.
    await photo.decode();
    const canvas = document.createElement('canvas').getContext('2d')!;
    // Squeezes the whole photo into one pixel. Its four bytes are red, green, blue and alpha, so
    // index 1 is the green, from 0 to 255.
    canvas.drawImage(photo, 0, 0, 1, 1);
    return canvas.getImageData(0, 0, 1, 1).data[1];
  });
  expect(green).toBeGreaterThan(50);
  await workbench.press('OK');
  await expect(page.locator('photo-preview')).toHaveCount(0);
  await workbench.press('OK');
  // The slot without a `src` is the empty one that waits for the next photo.
  expect(await closed).toEqual([
    { scheme: 'video', src: expect.stringMatching(/^data:image\/jpeg/) },
    { scheme: 'video' },
  ]);
});

test.describe('on a computer', () => {
  test.use({ viewport: { width: 1280, height: 800 } });

  test('the photo is as large as was asked for, and its preview larger than a hand-held', async ({
    workbench,
    page,
  }) => {
    const closed = openGallery(workbench, {});
    await workbench.press('Taking photo');
    await viewfinder(page);
    await workbench.press('OK');
    await expect(page.locator('widget-camera')).toHaveCount(0);
    await workbench.press('Preview');
    const sizes = () =>
      page
        .locator('photo-preview img')
        .evaluate((photo: HTMLImageElement) => [photo.naturalWidth, photo.naturalHeight, photo.offsetWidth]);
    // Width and height of the photo itself, then the width at which it is shown. They are polled
    // because an image has no size until it is loaded.
    await expect.poll(sizes).toEqual([1024, 768, 720]);
    await workbench.press('OK');
    await expect(page.locator('photo-preview')).toHaveCount(0);
    await workbench.press('OK');
    await closed;
  });
});

test('a full gallery offers a slot again once a photo is deleted', async ({ workbench, page }) => {
  const [first, second, third] = ['plus', 'expand', 'collapse'].map(name => `assets/images/${name}.svg`);
  const listData = [
    { src: first, scheme: 'http' },
    { src: second, scheme: 'video' },
    { src: third, scheme: 'http' },
  ];
  const closed = openGallery(workbench, { listData, maxCount: 3 });
  const deletes = page.getByRole('button', { name: 'Delete' });
  await expect(page.locator('.slot')).toHaveCount(3);
  // Only a slot with a photo has a Delete button, so their number is that of the photos. No keeps
  // all three, and each Yes takes the first: `plus` goes, then `expand`, and `collapse` is left
  // with one empty slot behind it.
  for (const [answer, left] of [
    ['No', 3],
    ['Yes', 2],
    ['Yes', 1],
  ] as const) {
    await deletes.first().click();
    await workbench.press(answer);
    // After No the number of buttons is right from the start, so only the closing of the question
    // shows that the answer has been heard.
    await expect(page.locator('basic-confirm-dialog')).toHaveCount(0);
    await expect(deletes).toHaveCount(left);
  }
  await workbench.press('OK');
  expect(await closed).toEqual([listData[2], { scheme: 'video' }]);
});

test('a refused camera says why, and its button asks again', async ({ workbench, page }) => {
  await workbench.run(() => {
    // Covers the browser's own method with one that fails once. It deletes itself before it
    // throws, and the method of the prototype shows again, so the second request reaches the fake
    // camera.
    navigator.mediaDevices.getUserMedia = async () => {
      Reflect.deleteProperty(navigator.mediaDevices, 'getUserMedia');
      throw new DOMException('Permission denied', 'NotAllowedError');
    };
  });
  const closed = openGallery(workbench, {});
  await workbench.press('Taking photo');
  await expect(page.locator('.errorToast')).toContainText('Permission denied');
  await workbench.press('Camera');
  await viewfinder(page);
  await workbench.press('Cancel');
  await expect(page.locator('widget-camera')).toHaveCount(0);
  await workbench.press('OK');
  expect(await closed).toEqual([{ scheme: 'video' }]);
});

test.describe('in the phone shell', () => {
  test.use({ shell: 'phone' });

  test('the shell takes the photo and deletes it', async ({ workbench, page }) => {
    const closed = openGallery(workbench, {});
    const slots = page.locator('.slot');
    await workbench.press('Taking photo');
    await page.getByText('Album').click();
    await workbench.press('OK');
    await expect(slots).toHaveCount(2);
    await expect(slots.first().locator('img')).toHaveAttribute('src', /favicon/);

    await workbench.press('Delete');
    await workbench.press('Yes');
    await expect(slots).toHaveCount(1);
    await workbench.press('OK');
    // The slot that is left over bears the scheme `app` here, where in the browser it bears
    // `video`.
    expect(await closed).toEqual([{ scheme: 'app', src: '' }]);
  });
});
