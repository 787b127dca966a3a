/*
 * Attaches the console before anything can print, then turns arguments into an exit code.
 */
using FernWick.Desktop;

if (args.Length > 0 && OperatingSystem.IsWindows()) ParentConsole.Attach();
return Options.Read(args, out string fault) is { } options ? options.Verb?.Invoke(options) ?? Launch.Run(options) : Launch.Refuse(fault);
