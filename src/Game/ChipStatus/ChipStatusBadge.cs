using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.ChipStatus;

/// <summary>
/// A badge beside a player's chips that shows their <see cref="ChipStatusTier"/>. A press lists all badges. Players below the lowest tier
/// have no badge.
/// </summary>
public sealed class ChipStatusBadge : Pressable
{
    private const float WIDTH = 72;
    private const int IN_COLUMN = 5;

    private readonly ChipStatusTier? m_Tier;

    public ChipStatusBadge(ChipStatusTier? tier)
    {
        m_Tier = tier;
        (Name, Size, Active) = ("ChipStatusBadge", new Vector2(WIDTH), m_Tier is not null);
        if (m_Tier is not null) Add(new Image(m_Tier.Badge) { Size = new Vector2(WIDTH) });
    }

    protected override void OnMoved() => Scale = new Vector2(1 - 0.04f * Down);

    protected override void OnPress()
    {
        var balloon = new InfoBalloon { Name = "ChipStatusInfo", Position = new Vector2(0, WIDTH / 2) };
        Find(balloon.Name)?.Destroy();
        Add(balloon);
        var row = new Row { Spacing = 26 };
        foreach (var part in ChipStatusTier.All.Chunk(IN_COLUMN))
        {
            var column = new Column { Spacing = 6 };
            foreach (var tier in part) column.Add(Entry(tier));
            row.Add(column);
        }
        balloon.Show(Text.Key("CHIPSTATUS_INFO"), row);
    }

    private Frame Entry(ChipStatusTier tier) => new(tier == m_Tier ? "ui/frame_lit" : "ui/frame_sheet")
    {
        Size = new Vector2(264, 62),
        Content =
        {
            new Image(tier.Badge) { Size = new Vector2(50), X = -98 },
            new Label(Text.Key("OWN_X_CHIP_STATUS", ("AMOUNT", Amounts.ShortFormatNumber(tier.MinimumChipAmount, 1_000))), tier == m_Tier
                ? TextLook.DarkBold : TextLook.Faint, 24)
            { Pivot = Anchors.Left, X = -62, MaxWidth = 176 },
        },
    };
}
