/*
 * Runs the connection report with a clock that the test sets, and checks the alert after a ping
 * that succeeds and the toast after one that fails.
 */
import { TestBed } from '@angular/core/testing';
import { FlowTalk, type Answers } from '@testing/flow-talk';
import { VelkorNextHandsetFlow } from './flows';

const PING = 'VelkorNextBase.KVR.service:ping';
const ALERT = 'Runtime.pub.art.service:showAlert';

async function report(answers: Answers): Promise<FlowTalk> {
  const talk = new FlowTalk(answers);
  TestBed.runInInjectionContext(() => new VelkorNextHandsetFlow());
  talk.appState.loginUser = { loginName: 'anna', password: '', client: 'C', token: 't-1' };
  vi.setSystemTime(new Date(2024, 4, 6, 14, 5, 9));
  await talk.start('VelkorNextHandset.KVR.flow:ConnectionSpeedReport');
  return talk;
}

it('tells when the server was asked and how many whole seconds it took', async () => {
  // The answer to the ping moves the clock from 14:05:09 to 14:05:10.6. The 1.6 seconds between
  // are reported as 1, since fractions are dropped and not rounded.
  const talk = await report({ [PING]: () => void vi.setSystemTime(new Date(2024, 4, 6, 14, 5, 10, 600)) });
  expect(talk.calls.at(-1)).toEqual([
    ALERT,
    {
      title: 'Connection',
      text: 'The connection starts at {{startTime}}, ends at {{endTime}}, total time costs {{timeDiff}}s',
      interpolateParams: { startTime: '14:05:09', endTime: '14:05:10', timeDiff: 1 },
    },
  ]);
});

it('says why there is no report when the server is out of reach', async () => {
  const talk = await report({ [PING]: new Error('No connection') });
  expect(talk.toasts).toEqual(['No connection']);
  // The ping is the one recorded call, so no alert was raised after it.
  expect(talk.takeCalls()).toEqual([PING]);
});
