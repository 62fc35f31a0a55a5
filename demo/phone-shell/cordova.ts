/**
 * Stands in for the phone shell of a hand-held: its bridge, its back key and the belt printer that it talks to.
 * A plain script, since the shell is there before anything of the page runs.
 */
{
  // With `never[]`, handlers of any parameter types fit into one table. Nothing checks what the
  // page really passes.
  type Action = (...args: never[]) => unknown;

  const calls: PhoneShell['calls'] = [];
  const labels: string[] = [];
  // Keyed by the action alone, whatever the service. A second fault for the same action replaces
  // the first.
  const faults = new Map<string, { wait?: number; refuse?: string; times: number }>();
  const files = new Map<string, string>();
  const devices = [
    { name: 'Belt printer', address: '00:1B:10:00:2A:01', state: 12 },
    { name: 'Headset', address: '00:1B:10:00:2A:02', state: 10 },
    { name: 'Ring scanner', address: '00:1B:10:00:2A:03', state: 10 },
  ];
  let enabled = false;

  // Any message text turns the code to 1; without one it is 0.
  const reply = (data?: unknown, msg = '') => ({ code: msg ? 1 : 0, msg, data });

  /** Calls back into the page, once it listens. */
  const tell = (entry: 'onMessage' | 'onCorrelatedMessage', id: string, data?: unknown) =>
    (
      window as { messageReceiver?: Record<typeof entry, (id: string, reply: string) => void> }
    ).messageReceiver?.[entry](id, encodeURIComponent(JSON.stringify(reply(data))));

  // For work that outlasts its call: `exec` replies first, and the result follows under the id
  // that the page gave.
  const answerLater = (id: string, data: unknown, ms = 300) =>
    void setTimeout(() => tell('onCorrelatedMessage', id, data), ms);

  // The labels are kept for tests and, when the terminal runs inside a frame, also posted to the
  // page around it, which draws them.
  const print = (...texts: string[]) => {
    labels.push(...texts);
    if (parent !== window) parent.postMessage({ labels: texts }, location.origin);
  };

  // Reports 25 percent after 250 ms and 100 percent after 1000 ms. Without an id there is nobody
  // to tell, so nothing is reported.
  const transfer: Action = id => {
    if (id) for (const percent of [25, 50, 75, 100]) answerLater(id, { percent }, percent * 10);
  };

  /** The keyboard of the screen comes up under a finger, not under a mouse, and goes when no field has the cursor. */
  let keyboard = 0;
  // `keyboard` is both the height and the sign that it is up, so asking for the present state
  // again sends no event. The height changes at once; the page hears of it 150 ms later.
  const showKeyboard = (isShown: boolean) => {
    if (isShown === !!keyboard) return;
    keyboard = isShown ? 260 : 0;
    const event = isShown ? 'Keyboard_Shown' : 'Keyboard_Hidden';
    setTimeout(() => tell('onMessage', event, keyboard), 150);
  };
  // A field with `inputmode=none` counts as none here: it takes the cursor without raising the
  // keyboard.
  const isField = ({ target }: Pick<Event, 'target'>) =>
    (target as Element).matches('textarea, input:not([type=radio], [type=checkbox], [inputmode=none])');
  // Listens for the tap rather than the focus, so a tap on a field that already has the cursor
  // brings the keyboard up again.
  window.addEventListener('click', event => {
    if ((event as PointerEvent).pointerType === 'touch' && isField(event)) showKeyboard(true);
  });
  window.addEventListener('focusin', event => isField(event) || showKeyboard(false));
  // A focused field may be switched to `inputmode=none`. No focus event tells of that, so the
  // attribute itself is watched.
  new MutationObserver(([{ target }]) => {
    if (target === document.activeElement && !isField({ target })) showKeyboard(false);
  }).observe(document, { attributeFilter: ['inputmode'], subtree: true });

  // Temporary and kept files live apart: the same name can exist in both without a clash.
  const place = (name: string, temporary = false) => `${temporary ? 'temporary' : 'kept'}/${name}`;
  // A file that does not exist reads as empty text, which lets an append create it.
  const read = (name: string, temporary?: boolean) => files.get(place(name, temporary)) ?? '';

  const services: Record<string, Record<string, Action>> = {
    ZebraBluetoothPrinterPlugin: { start: () => undefined },
    BaseNativeBridge: {
      ZebraBluetoothPrinterService_Print: label => print(label),
      ZebraBluetoothPrinterService_Async_Print_Array: list => print(...JSON.parse(list)),
      Exit_App: () => parent !== window && parent.postMessage({ ended: true }, location.origin),

      // The search ends 600 ms later and is reported only if Bluetooth is still on by then.
      BluetoothService_TurnOn: () => {
        enabled = true;
        setTimeout(() => enabled && tell('onMessage', 'BluetoothService_DiscoveryFinish', devices), 600);
      },
      BluetoothService_TurnOff: () => void (enabled = false),
      BluetoothService_Status: () => ({ enabled, deviceList: enabled ? devices : [] }),

      Show_Keyboard: () => showKeyboard(true),
      Hide_Keyboard: () => showKeyboard(false),
      PhoneService_Dial: () => undefined,
      VibrationService_Vibrate: () => undefined,

      // Files travel as Base64 text.
      FileService_WriteFile: (name, text, temporary) => void files.set(place(name, temporary), text),
      // Base64 texts cannot simply be strung together, since padding may end the first one. Both
      // are decoded, joined and encoded again: `YQ==` and `Yg==` become `YWI=`.
      FileService_AppendFile: (name, text, temporary) =>
        void files.set(place(name, temporary), btoa(atob(read(name, temporary)) + atob(text))),
      FileService_ReadFile: read,
      FileService_DeleteFile: (name, temporary) => void files.delete(place(name, temporary)),
      // Replaces a file that already has the new name. Both names are looked up in the same place,
      // temporary or kept.
      FileService_RenameFile: (from, to, temporary) => {
        files.set(place(to, temporary), read(from, temporary));
        files.delete(place(from, temporary));
      },

      NetworkService_Upload: transfer,
      NetworkService_Download: transfer,
      NetworkService_Install: transfer,

      MediaService_PreviewPhoto: () => undefined,
      // The scheme and source come last, so they win over fields of the same name in `photo`.
      MediaService_TakePhoto: (id: string, options?: { resetFlag?: boolean }, photo?: object) =>
        answerLater(
          id,
          options?.resetFlag ? { src: '' } : { ...photo, scheme: 'app', src: 'assets/icon/favicon.png' },
        ),
    },
  };

  // Every call is recorded, even one that fails for being early or unknown; those two go to
  // `failure`. A planned refusal goes to `success` with code 1, as a reply of the shell itself.
  const exec = (
    success: (reply: unknown) => void,
    failure: (error: unknown) => void,
    service: string,
    action: string,
    args: never[] = [],
  ) => {
    calls.push({ service, action, args });
    const run = services[service]?.[action];
    const fault = faults.get(action);
    // Counted when the call is made, not when it is answered. With `times: 2` the second call
    // brings it to 0 and removes the fault, yet still suffers it through its own reference.
    if (fault && --fault.times === 0) faults.delete(action);
    // Even without a wait the answer comes after `exec` has returned. A wait holds back the work
    // too, since the action runs inside the timer.
    setTimeout(() => {
      if (!ready) failure('The phone shell is not ready yet');
      else if (!run) failure(`The phone shell has no ${service} ${action}`);
      else if (fault?.refuse) success(reply(undefined, fault.refuse));
      else success(reply(run(...args)));
    }, fault?.wait);
  };

  // Once, and never again for those who ask late.
  let ready = false;
  window.addEventListener('load', () =>
    setTimeout(() => {
      ready = true;
      document.dispatchEvent(new Event('deviceready'));
    }, 50),
  );

  const report: PhoneShell['report'] = (event, data) => tell('onMessage', event, data);
  window.phoneShell = {
    calls,
    labels,
    // A getter, because the number is reassigned; a plain property would stay at 0. The arrays
    // beside it are only added to, so sharing them is enough.
    get keyboard() {
      return keyboard;
    },
    // The copy takes the countdown, so the caller's object stays as it was.
    fail: (action, fault) => void faults.set(action, { times: 1, ...fault }),
    report,
    pressBack: () => report('Navigate_Back'),
  };
  Object.assign(window, { cordova: { exec } });
}
