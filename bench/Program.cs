using FernWick.Bench;

return args.FirstOrDefault() switch
{
    "board" => BoardBench.Run(args[1..]),
    "drawing" => DrawingBench.Run(args[1..]),
    "tables" => TableBench.Run(),
    _ => Usage(),
};

static int Usage()
{
    Console.WriteLine("""
        Name what to run:
        board [seconds]   measures how fast a board is
        drawing           compares the drawing with bare graphics calls; opens windows
        tables            measures how long the tables take to load
        """);
    return 1;
}
