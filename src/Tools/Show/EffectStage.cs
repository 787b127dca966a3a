/*
 * Lays out a board of cells and pieces once, then lets a timer in Update replace the effect, made
 * from the template named in the public field. That field must be set before the first Update,
 * which plays at once because the timer starts at 0.
 */
using QMatch3;

namespace FernWick.Tools;

/// <summary>Plays one effect of the board again and again over a few cells. What leaves a trail flies along a row.</summary>
sealed class EffectStage : Component
{
    const float Cell = QEraseDefine.CELL_SIZE, PauseSeconds = 2.5f, FlightSeconds = 0.7f;
    const int Columns = 9, Rows = 5;

    public string effect = "";

    readonly Random _random = new(1);
    Node? _shown;
    float _left;

    protected override void OnStarted()
    {
        for (int i = 0; i < Columns * Rows; i++)
        {
            // Integer division centres the grid: i = 0 gives column -4, row -2, and i = 22 gives
            // the middle, which gets no piece.
            var place = new Vector2(i % Columns - Columns / 2, i / Columns - Rows / 2) * Cell;
            AddPicture(i % 2 == 0 ? "UI/cell_a" : "UI/cell_b", place);
            if (place != Vector2.Zero) AddPicture($"Board/NORMAL_{(char)('A' + _random.Next(6))}", place);
        }
    }

    void AddPicture(string path, Vector2 place)
    {
        var node = new Node(path, Node) { LocalPosition = place, SizeDelta = new(Cell) };
        node.Add<Image>().SetPicture(path);
    }

    public override void Update(float dt)
    {
        _left -= dt;
        if (_left > 0) return;
        _left = PauseSeconds;
        _shown?.Destroy();
        _shown = Templates.Make(effect, Node);
        _shown.Get<PieceBurst>()?.Show(PieceLook.OfColor(_random.Next(1, 7)), _random.Next(1, 5));
        if (_shown.GetBelow<Trail>() is null && _shown.GetBelow<LightningBolt>() is null) return;
        // Flies from column -4 to 4 in 0.7 s, well before the next replacement.
        _shown.LocalPosition = new(-Columns / 2 * Cell, 0);
        _shown.MoveLocalTo(new(Columns / 2 * Cell, 0), FlightSeconds, Ease.Linear);
    }
}
