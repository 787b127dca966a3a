namespace BoardArt.IconSets;

/// <summary>What the post brings, and where it leaves it.</summary>
public sealed class Mail : IIconSet
{
    public IEnumerable<Icon> All() => [new("mail_parcel", c => c.Put(Parcel, 128, 128, 1, -6)), new("mail_box", Letterbox)];

    private static void Parcel(SKCanvas c)
    {
        c.Part(Box(24, 96, 208, 134, 14), Tint.Oak, 12, 0.25f);
        c.Part(Polygon(10, 50, 58, 206, 58, 234, 106, 22, 106), Tint.Of("#FFDCA4", "#EDB46C", "#B06448"), 10, 0.3f);
        c.Part(Box(140, 172, 74, 42, 6), Tint.White, 5, 0.2f);
        c.Line(Shape("M152 186H202M152 200H184"), Tint.Blue.Bottom, 5);
        c.Part(Stroke("M30 152H226", 11), Tint.Red, 6);
        c.Part(Stroke("M112 62L104 106V226", 11), Tint.Red, 6);
        c.Part(Stroke("M110 78C60 14 34 76 110 78C176 10 204 76 110 78", 11), Tint.Red, 6);
        c.Part(Disc(110, 78, 12), Tint.Red, 10);
    }

    private static void Letterbox(SKCanvas c)
    {
        c.Part(Box(116, 146, 30, 94, 6), Tint.Walnut, 8);
        c.Part(Disc(100, 228, 20).With(Disc(128, 222, 22), Disc(160, 230, 18)), Tint.Green, 20);
        c.Part(Shape("M74 44H180Q230 44 230 98V148Q230 158 220 158H74Z"), Tint.Teal, 24);
        c.Part(Shape("M26 98Q26 44 76 44Q126 44 126 98V148Q126 158 116 158H36Q26 158 26 148Z"), Tint.Cream, 10);
        c.Inlay(Shape("M40 100Q40 58 76 58Q112 58 112 100V146H40Z"), Tint.Plum);
        c.Part(Polygon(8, 30, 152, 122, 152, 104, 188, 10, 188), Tint.Teal, 8);
        c.Part(Stroke("M156 104H226", 10).With(Box(200, 102, 34, 38, 6)), Tint.Red, 8);
        c.Part(Disc(156, 104, 10), Tint.Gold, 8);
    }
}
