using FernWick.Desktop;

return Options.Read(args, out string fault) is { } options ? options.Verb?.Invoke(options) ?? Launch.Run(options) : Launch.Refuse(fault);
