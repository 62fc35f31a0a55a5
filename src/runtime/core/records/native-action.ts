/** One list of names: actions the phone shell is asked for, and events that travel through the message receiver. */
export enum NativeAction {
  Exit_App = 'Exit_App',
  Exit_Flow = 'Exit_Flow',
  /** The device's back key. */
  Navigate_Back = 'Navigate_Back',
  Close_Tab = 'Close_Tab',
  Open_Tab = 'Open_Tab',
  Show_Keyboard = 'Show_Keyboard',
  Hide_Keyboard = 'Hide_Keyboard',
  /** `data` is the keyboard's height in pixels. */
  Keyboard_Shown = 'Keyboard_Shown',
  Keyboard_Hidden = 'Keyboard_Hidden',
  PhoneService_Dial = 'PhoneService_Dial',
  MediaService_TakePhoto = 'MediaService_TakePhoto',
  MediaService_PreviewPhoto = 'MediaService_PreviewPhoto',
  BluetoothService_TurnOn = 'BluetoothService_TurnOn',
  BluetoothService_TurnOff = 'BluetoothService_TurnOff',
  BluetoothService_Status = 'BluetoothService_Status',
  BluetoothService_Bond = 'BluetoothService_Bond',
  BluetoothService_Unbond = 'BluetoothService_Unbond',
  BluetoothService_DiscoveryFinish = 'BluetoothService_DiscoveryFinish',
  BluetoothService_Print = 'BluetoothService_Print',
  FileService_AppendFile = 'FileService_AppendFile',
  FileService_WriteFile = 'FileService_WriteFile',
  FileService_ReadFile = 'FileService_ReadFile',
  FileService_RenameFile = 'FileService_RenameFile',
  FileService_DeleteFile = 'FileService_DeleteFile',
  NetworkService_Upload = 'NetworkService_Upload',
  NetworkService_Download = 'NetworkService_Download',
  NetworkService_Install = 'NetworkService_Install',
  VibrationService_Vibrate = 'VibrationService_Vibrate',
  /** Correlated progress and completion of asynchronous work. */
  Request_Async = 'Request_Async',
  /** Correlated: a watched value of a form or list changed. */
  Work_Data_Change = 'Work_Data_Change',
}
