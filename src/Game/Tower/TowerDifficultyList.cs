using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Tower;

namespace Quillfern.Game.Tower;

/// <summary>The ways to play, folded out over the board. A press elsewhere folds it in, and so does Escape.</summary>
internal sealed class TowerDifficultyList : Node
{
    private const float STEP = 102;

    private IDisposable? m_Escape;

    public TowerDifficultyList(Action<TowerDifficultyConfiguration> choose)
    {
        var all = TowerManager.Instance.Configuration?.Difficulties.OrderBy(static one => one.DifficultyIndex).ToArray() ?? [];
        var chosen = TowerManager.Instance.Difficulty;
        (Anchor, Position) = (Anchors.Bottom, new Vector2(166, 262));
        var sheet = new Frame("ui/frame_sheet") { Pivot = Anchors.Bottom, Size = new Vector2(470, all.Length * STEP + 24) };
        Add(new Node { Size = new Vector2(9_000), With = { new PointerEvents { Clicked = _ => Destroy() } } });
        Add(sheet);
        for (var i = 0; i < all.Length; i++)
        {
            var one = all[i];
            sheet.Add(new Line(one, one == chosen, () =>
            {
                Destroy();
                choose(one);
            })
            { Name = $"TowerDifficulty{i}", Y = ((all.Length - 1) / 2f - i) * STEP });
        }
        sheet.Scale = new Vector2(1, 0.2f);
        sheet.TweenScale(1, 0.2f, Ease.OutBack);
    }

    protected override void OnEnable() => m_Escape = Stage.Current.Keyboard.OnEscape(Destroy);
    protected override void OnDisable() => m_Escape?.Dispose();

    private sealed class Line : Pressable
    {
        private readonly Action m_Choose;

        public Line(TowerDifficultyConfiguration difficulty, bool isChosen, Action choose)
        {
            (m_Choose, Size) = (choose, new Vector2(438, 92));
            var most = difficulty.Multipliers.LastOrDefault().ToString("0.##", CultureInfo.InvariantCulture) + "×";
            Add(new Frame(isChosen ? "ui/frame_lit" : "ui/frame_well") { Stretch = 0 });
            Add(new Label(Text.Key(difficulty.DifficultyName), TextLook.DarkBold, 32) { Anchor = Anchors.Left, Position = new Vector2(26, 16), MaxWidth = 260 });
            Add(new Label(TowerBoard.SafeOf(difficulty), TextLook.Faint, 22) { Anchor = Anchors.Left, Position = new Vector2(26, -20), MaxWidth = 290 });
            Add(new Label(Text.Key("TOWER_UP_TO"), TextLook.Faint, 22) { Anchor = Anchors.Right, Position = new Vector2(-26, 20), MaxWidth = 110 });
            Add(new Label(most, TextLook.DarkBold, 30) { Anchor = Anchors.Right, Position = new Vector2(-26, -14) });
        }

        protected override void OnPress() => m_Choose();
    }
}
