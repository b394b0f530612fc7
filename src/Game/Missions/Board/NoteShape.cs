using System.Numerics;

namespace Quillfern.Game.Missions;

/// <summary>The layout of the missions' notes on one page of the notice board.</summary>
internal sealed record NoteShape(Vector2 Size, float Spacing)
{
    public int Columns { get; init; } = 1;

    /// <summary>The icon's width and horizontal position. Null for notes without an icon.</summary>
    public (float Size, float X)? Icon { get; init; }
    public required (Vector2 Place, float Type, Vector2 Size) Title { get; init; }

    /// <summary>The place of a line with more details. Null for notes without such a line.</summary>
    public (Vector2 Place, float Width)? Info { get; init; }

    /// <summary>
    /// The button that leads to the game. If the game is closed, the reason is shown in its place. Null for notes without this button.
    /// </summary>
    public (Vector2 Place, Vector2 Size)? Play { get; init; }

    /// <summary>The place of the button that explains the mission and lists its tables. Null for notes without this button.</summary>
    public Vector2? Tables { get; init; }

    /// <summary>Whether the mission's number stands in place of its icon.</summary>
    public bool HasNumber { get; init; }

    /// <summary>Whether the amount of a reward stands below its icon, not beside it.</summary>
    public bool HasAmountBelow { get; init; }

    /// <summary>The places of the rewards, in their order.</summary>
    public required Vector2[] Rewards { get; init; }

    /// <summary>The places of the rewards of a mission that has more than usual. Null if the note has no room for more.</summary>
    public Vector2[]? MoreRewards { get; init; }

    /// <summary>
    /// The places of the rewards below the title while the claim button is shown. Null if the rewards don't have to make room for the button.
    /// </summary>
    public Vector2[]? RewardsBesideButton { get; init; }
    public required (Vector2 Place, Vector2 Size, float Type) Button { get; init; }
    public required (Vector2 Place, Vector2 Size) Bar { get; init; }

    /// <summary>The place of the finished progress, shown beside the claim button. Null for notes that don't show it.</summary>
    public Vector2? Sum { get; init; }

    /// <summary>The place of the tick on a claimed mission.</summary>
    public required Vector2 Tick { get; init; }

    public static NoteShape Daily { get; } = new(new(1116, 88), 10)
    {
        Icon = (68, -484),
        Title = (new(-426, 17), 30, new(430, 40)),
        Info = (new(-426, -19), 440),
        Rewards = [new(52, 0), new(168, 0)],
        MoreRewards = [new(20, 0), new(114, 0), new(208, 0)],
        Button = (new(400, 0), new(218, 66), 34),
        Bar = (new(400, 0), new(248, 34)),
        Tick = new(340, 0),
    };

    public static NoteShape Weekly { get; } = new(new(658, 120), 15)
    {
        Icon = (78, -266),
        Title = (new(-208, 34), 28, new(380, 38)),
        Info = (new(-208, 4), 400),
        Rewards = [new(230, 0)],
        MoreRewards = [new(230, 27), new(230, -27)],
        RewardsBesideButton = [new(-184, -24), new(-74, -24)],
        Button = (new(190, 0), new(208, 72), 34),
        Bar = (new(-20, -32), new(374, 28)),
        Tick = new(-190, -22),
    };

    public static NoteShape Mania { get; } = new(new(680, 98), 12)
    {
        HasNumber = true,
        Title = (new(-236, 15), 28, new(358, 54)),
        Info = (new(-236, -30), 358),
        Rewards = [],
        Button = (new(221, 0), new(180, 66), 30),
        Bar = (new(221, 0), new(180, 32)),
        Tick = new(150, 0),
    };

    public static NoteShape Hunt { get; } = new(new(548, 108), 12)
    {
        Columns = 2,
        Title = (new(-162, 25), 25, new(264, 52)),
        Rewards = [new(-208, 13)],
        HasAmountBelow = true,
        Button = (new(166, 0), new(150, 62), 28),
        Bar = (new(-60, -27), new(202, 28)),
        Tables = new(74, -24),
        Play = (new(178, 0), new(124, 68)),
        Sum = new(-162, -24),
        Tick = new(-140, -22),
    };
}
