using FernWick.Bench;

return args.FirstOrDefault() switch
{
    "board" => BoardBench.Run(args[1..]),
    "drawing" => DrawingBench.Run(args[1..]),
    _ => Usage(),
};

static int Usage()
{
    Console.WriteLine("""
        Name what to run:
        board [seconds]   measures how fast a board is
        drawing           compares the drawing with bare graphics calls; opens windows
        """);
    return 1;
}
