using FernWick.Bench;

return args.FirstOrDefault() switch
{
    "board" => BoardBench.Run(args[1..]),
    "levels" => LevelRuns.Run(args[1..]),
    _ => Usage(),
};

static int Usage()
{
    Console.WriteLine("""
        Name what to run:
        board [seconds]          measures how fast a board is
        levels [runs] [page …]   tells how often the bot wins the levels
        """);
    return 1;
}
