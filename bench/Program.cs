/*
 * Picks a measurement or trial by the first argument and hands it the remaining ones. What it
 * returns becomes the exit code of the process: 0 for a good run, while the server load returns
 * the number of lost saves and most others that fail return 1. A new bench needs an arm in the
 * switch and a line in the usage text.
 */
using FernWick.Bench;

// Without arguments the value is null, which matches no name and ends in Usage. The slices
// args[1..] are evaluated only in an arm that matched, so a first argument exists by then.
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
    "stories" => StoryTrial.Run(args[1..]),
    _ => Usage(),
};

static int Usage()
{
    // The closing quotes set the margin: their indentation is taken off each line, so the text
    // must not start further left than they do. The verb of RecordWriter is not listed here; it
    // leads to RecordBench.Write, which needs an argument.
    Console.WriteLine("""
        dotnet run -c Release --project bench -- NAME

        Measurements
          board [seconds]                how fast the rules play a board
          level [pages]                  what the frames of played levels cost
          events                         the event bus
          tables                         how long the tables take to load
          record                         how fast a large record is saved and loaded
          server [seconds]               200 players who save at one server

        Measurements that open a window
          drawing                        the drawing, compared with bare graphics calls
          photo [height]                 the frames while a room is photographed
          evening [rounds] [program]     start, memory and frames of the real game on all main screens

        Balance
          limits PAGES                   the moves that give pages the win rate that they aim at
          weekend [count]                how far the bot gets in the weekly challenge

        Searches for faults
          games [count] [seed]           plays random games on random pages
          watch [count] [seed]           lets a bot play levels: does the screen show what the rules hold?
          record-kills [times]           kills the game while it saves: is anything lost?
          lessons [count] [seed]         disturbs newcomers in the tutorial in every way: does one get stuck?
          stories [count] [seed]         furnishes the home in many orders: is each story told in its room, and in time?
          journey [days] [seed] [alone] [careful]
                                         plays a first month of the whole game. alone: without store, ads and social network;
                                         careful: thinks before each move and slips nowhere
        """);
    // A missing or mistyped name counts as a failure, so that a calling script notices it.
    return 1;
}
