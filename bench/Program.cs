return args.FirstOrDefault() switch
{
    "board" => BoardBench.Run(args[1..]),
    _ => Usage(),
};

static int Usage()
{
    Console.WriteLine("Name what to measure: board [seconds]");
    return 1;
}
