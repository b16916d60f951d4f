// First, because the signal handler must be installed before anything uses the console or starts a process.
StallCheck.Run();
Console.WriteLine("A stalled main thread left a dump that names the method, and frames went on.");

var screenshotFolder = Directory.CreateDirectory(args[0]).FullName;
using var browserCheck = new BrowserCheck(screenshotFolder);
browserCheck.Run();
Console.WriteLine($"The admin pages work, and other origins are refused. Screenshots: {screenshotFolder}");
