import { inject } from '@angular/core';
import { NativeBridge } from '@core/host/native-bridge';
import { FlowMessage } from '@core/records/flow-message';
import { NativeAction } from '@core/records/native-action';
import { required } from '@core/registry/markers';
import { UtilService } from '@core/services/util-service';
import { native, type DeviceMethod } from './device-service';

/** The last argument of a file action: the shell's temporary storage is named, the kept one is not. */
type Storage = [] | [temporary: true];
const KEPT: Storage = [];
const TEMPORARY: Storage = [true];

const fileName = required('fileName', 'string');

/** Texts cross the bridge as Base64. */
const putting =
  (action: NativeAction) =>
  (desc: string, storage: Storage): DeviceMethod<{ fileName: string; str: string }> => ({
    desc,
    args: [fileName, required('str', 'string')],
    shell: () => {
      const util = inject(UtilService);
      const call = inject(NativeBridge).bridgePromise(action);
      return async ({ fileName, str }) => {
        await call(fileName, await util.encodeBase64(new FlowMessage(), { str }), ...storage);
      };
    },
  });

const appending = putting(NativeAction.FileService_AppendFile);
const writing = putting(NativeAction.FileService_WriteFile);

const reading = (desc: string, storage: Storage): DeviceMethod<{ fileName: string }> => ({
  desc,
  args: [fileName],
  shell: () => {
    const util = inject(UtilService);
    const call = inject(NativeBridge).bridgePromise<string>(NativeAction.FileService_ReadFile);
    return async ({ fileName }) => {
      const str = await call(fileName, ...storage);
      return str && util.decodeBase64(new FlowMessage(), { str });
    };
  },
});

const renaming = (desc: string, storage: Storage): DeviceMethod<{ from: string; to: string }> => ({
  desc,
  args: [required('from', 'string'), required('to', 'string')],
  shell: native(NativeAction.FileService_RenameFile, ({ from, to }) => [from, to, ...storage]),
});

const deleting = (desc: string, storage: Storage): DeviceMethod<{ fileName: string }> => ({
  desc,
  args: [fileName],
  shell: native(NativeAction.FileService_DeleteFile, ({ fileName }) => [fileName, ...storage]),
});

/** Text files in the storage of the phone shell. */
export const fileMethods = {
  appendTempFile: appending('追加临时文件', TEMPORARY),
  writeTempFile: writing('写临时文件', TEMPORARY),
  readTempFile: reading('读临时文件', TEMPORARY),
  renameTempFile: renaming('重命名临时文件', TEMPORARY),
  deleteTempFile: deleting('删除临时文件', TEMPORARY),
  appendFile: appending('追加文件', KEPT),
  writeFile: writing('写文件', KEPT),
  readFile: reading('读文件', KEPT),
  renameFile: renaming('重命名文件', KEPT),
  deleteFile: deleting('删除文件', KEPT),
};
