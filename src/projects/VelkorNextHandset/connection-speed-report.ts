/*
 * Times one ping to the server and shows its start, its end and the whole seconds between in an
 * alert. A ping that rejects ends the step before there is anything to show.
 */
import { differenceInSeconds, lightFormat } from 'date-fns';
import { flow } from '../warehouse/steps/project-flow';

const clock = (time: Date) => lightFormat(time, 'HH:mm:ss');

export const ConnectionSpeedReport = flow(() => [
  async (_, { base, art }) => {
    const startTime = new Date();
    await base.ping();
    const endTime = new Date();
    await art.showAlert({
      title: 'Connection',
      text: 'The connection starts at {{startTime}}, ends at {{endTime}}, total time costs {{timeDiff}}s',
      interpolateParams: {
        startTime: clock(startTime),
        endTime: clock(endTime),
        timeDiff: differenceInSeconds(endTime, startTime),
      },
    });
  },
]);
