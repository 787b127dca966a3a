namespace FernWick.Game;

/// <summary>The pictures that are shared: what they are made of, and what they are called on the share server.</summary>
public static class SharePicture
{
    public const int IMAGE_WIDTH = 1200, IMAGE_HEIGHT = 630;

    /// <summary>A garish colour, so that a missing background is noticed.</summary>
    static readonly Color Ground = new(255, 0, 0, 255);

    public static string Language => QLocalizationManager.Instance.CurrentLang.ToLowerInvariant();

    /// <summary>Background, logo and foreground as the row places them. A picture that doesn't exist is left out.</summary>
    public static List<Collage.Layer> LayersOf(QTableShare.Entry row, Picture? background)
    {
        List<Collage.Layer> layers = [];
        if ((background ?? Find("bg/" + row.Image)) is { } behind) layers.Add(Filling(behind));
        if (FindLocal("fg/logo") is { } logo)
            layers.Add(new(logo, new(row.LogoX, row.LogoY), row.LogoSizeRatio));
        string front = "fg/" + row.FrRes;
        if ((row.Id.Contains("furniture", StringComparison.Ordinal) ? Find(front) : FindLocal(front)) is { } sign)
            layers.Add(new(sign, new(row.FrResX, row.FrResY), row.FrResSizeRatio));
        return layers;
    }

    /// <summary>The picture centred, and scaled to cover the whole area.</summary>
    public static Collage.Layer Filling(Picture picture) =>
        new(picture, new(IMAGE_WIDTH / 2f, IMAGE_HEIGHT / 2f),
            Math.Max(IMAGE_WIDTH / (float)picture.Width, IMAGE_HEIGHT / (float)picture.Height));

    /// <summary>Any thread may call it.</summary>
    public static Pixels Draw(IEnumerable<Collage.Layer> layers) => Collage.Draw(IMAGE_WIDTH, IMAGE_HEIGHT, Ground, layers);

    /// <summary>The same room always gets the same name, so that it is uploaded only once.</summary>
    public static string UploadName(int version, string roomJson)
    {
        Span<int> sums = [5381, 5381];
        for (int i = 0; i < roomJson.Length && roomJson[i] != 0; i++) sums[i % 2] = unchecked(sums[i % 2] * 33) ^ roomJson[i];
        return FormattableString.Invariant($"{version}sharepic{unchecked(sums[0] + sums[1] * 1566083941)}.jpg");
    }

    /// <summary>The picture of the player's language, or else the English one.</summary>
    static Picture? FindLocal(string name) => Find($"{name}_{Language}") ?? Find($"{name}_en");

    static Picture? Find(string name) => World.Current.Get<Pictures>().Find("Share/" + Path.ChangeExtension(name, null));
}
