import { HttpResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { FlowService } from '@core/flow/flow-service';
import { FlowMessage } from '@core/records/flow-message';
import { isSuccess, type ResponseMessage } from '@core/records/reply';
import { AppState } from '@core/state/app-state';
import { tap } from 'rxjs';

/**
 * A login that has expired shows in the refusal of any request, be it a step, a search or a read whose failure nobody
 * shows. So all of them pass here, but for those of a sign-in, which name no warehouse yet.
 */
export const expiredLogin: HttpInterceptorFn = (request, next) => {
  if (!request.headers.has('x-params')) return next(request);
  const [appState, flowService] = [inject(AppState), inject(FlowService)];
  const { loginUser } = appState;
  return next(request).pipe(
    tap(event => {
      const { code, msg } = ((event instanceof HttpResponse && event.body) || {}) as Partial<ResponseMessage>;
      // An old reply may come when somebody else has signed in, whose login it says nothing about.
      if (!msg || isSuccess(code) || appState.loginUser !== loginUser) return;
      const message = new FlowMessage();
      message.setError(msg);
      void flowService.doInvocation('VelkorNextBase.KVR.service:checkSingleLoginError', message, {
        runInBackground: true,
      });
    }),
  );
};
