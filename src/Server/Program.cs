return await FernWick.Server.ServerCommand.Run(args, Console.Out, Console.Error);
