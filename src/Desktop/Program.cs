using FernWick.Engine;
using FernWick.Game;

if (args.Contains("--bot")) return BotCommand.Run(args);
if (args.Contains("--check-content")) return ContentCheck.Run(ContentFiles.FindRoot());

return 0;
