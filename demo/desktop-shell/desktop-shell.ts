/** Stands in for the desktop shell: the printers of its computer. A plain script, there before the page runs. */
{
  // `printOn` takes any status other than 0 as out of paper, so the bench with its 5 refuses every
  // job.
  const printers = [
    { name: 'Dock office', isDefault: true, status: 0, options: {} },
    {
      name: 'Packing bench',
      isDefault: false,
      status: 5,
      options: { 'printer-state-reasons': 'media-empty' },
    },
  ];
  const printed: Window['desktopShell']['printed'] = [];

  // Failures come back as an `error` text in a resolved promise, and a refused job leaves no trace
  // in `printed`. A missing or empty device name picks the default printer.
  const printOn = async (content: string, deviceName?: string) => {
    const printer = printers.find(({ name, isDefault }) => (deviceName ? name === deviceName : isDefault));
    if (!printer) return { error: `No printer ${deviceName}` };
    if (printer.status) return { error: `${printer.name} is out of paper` };
    printed.push({ printer: printer.name, content });
    return {};
  };

  const localAppService = {
    getPrinters: async () => printers,
    print: (content: string, options?: { deviceName?: string }) => printOn(content, options?.deviceName),
    printByCommand: printOn,
  };
  // The block keeps its names to itself; this line alone hands them to the page.
  Object.assign(window, { desktopShell: { localAppService, printed } });
}
