using System.Globalization;
using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Tower;

namespace Quillfern.Game.Tower;

/// <summary>An entry in the list of the other difficulties.</summary>
internal sealed class TowerDifficultyLine : Pressable
{
    private readonly Action m_Choose;

    public TowerDifficultyLine(TowerDifficultyConfiguration difficulty, Action choose)
    {
        (m_Choose, Name, Size) = (choose, $"TowerDifficulty{difficulty.DifficultyIndex}", new Vector2(438, 92));
        var most = difficulty.Multipliers.LastOrDefault().ToString("0.##", CultureInfo.InvariantCulture) + "×";
        Add(new Frame("ui/frame_well") { Stretch = 0 });
        Add(new Label(TowerBoard.NameOf(difficulty), TextLook.DarkBold, 32) { Anchor = Anchors.Left, Position = new Vector2(26, 16), MaxWidth = 260 });
        Add(new Label(TowerBoard.SafeOf(difficulty), TextLook.Faint, 22) { Anchor = Anchors.Left, Position = new Vector2(26, -20), MaxWidth = 290 });
        Add(new Label(Text.Key("TOWER_UP_TO"), TextLook.Faint, 22) { Anchor = Anchors.Right, Position = new Vector2(-26, 20), MaxWidth = 110 });
        Add(new Label(most, TextLook.DarkBold, 30) { Anchor = Anchors.Right, Position = new Vector2(-26, -14) });
    }

    protected override void OnPress() => m_Choose();
}
