using FernWick.Bench;

return args.FirstOrDefault() switch
{
    "board" => BoardBench.Run(args[1..]),
    "drawing" => DrawingBench.Run(args[1..]),
    "photo" => PhotoBench.Run(args[1..]),
    "evening" => EveningBench.Run(args[1..]),
    "events" => EventBench.Run(),
    "tables" => TableBench.Run(),
    "record" => RecordBench.Measure(),
    "record-kills" => RecordBench.Kill(args[1..]),
    RecordWriter.Verb => RecordBench.Write(args[1..]),
    "server" => await ServerLoad.Run(args[1..]),
    "games" => RandomGames.Run(args[1..]),
    "level" => LevelBench.Run(args[1..]),
    "watch" => WatchedGames.Run(args[1..]),
    "limits" => LevelLimits.Run(args[1..]),
    "weekend" => WeekendBench.Run(args[1..]),
    "journey" => JourneyBench.Run(args[1..]),
    "lessons" => LessonTrial.Run(args[1..]),
    _ => Usage(),
};

static int Usage()
{
    Console.WriteLine("""
        Name what to run:
        board [seconds]        measures how fast a board is
        drawing                compares the drawing with bare graphics calls; opens windows
        photo [height]         measures the frames while a room is photographed; opens a window
        evening [rounds] [program]  measures start, memory and frames of the real game on all main screens; opens a window
        events                 measures the event bus
        tables                 measures how long the tables take to load
        record                 measures how fast a large record is saved and loaded
        record-kills [times]   kills the game while it saves and looks whether anything is lost
        server [seconds]       lets 200 players save at one server
        games [count] [seed]   plays random games on random pages and looks for faults
        level [pages]           measures what the frames of played levels cost
        watch [count] [seed]   lets a bot play levels and looks whether the screen shows what the rules hold
        limits levels          finds the moves that give levels the win rate they aim at
        lessons [count] [seed] disturbs newcomers in the tutorial in every way and looks whether one gets stuck
        weekend [count]        measures how far the bot gets in the weekly challenge
        journey [days] [seed] [alone]  plays a first month of the whole game; alone: without store, advertisements and social network
        """);
    return 1;
}
