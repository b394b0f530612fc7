using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>The club's road to the fair, with a chest at each stop. The further the cart gets, the larger everybody's chest is.</summary>
internal sealed class FairRoad : Node
{
    private const float ROLL_SECONDS = 0.5f, START = -440, BESIDE_CHEST = 0.3f;

    private static readonly (float X, float Y, float Width)[] m_Places =
    [
        (-388, -62, 62),
        (-268, -46, 78),
        (-136, -36, 96),
        (76, -36, 108),
        (220, -36, 122),
        (372, -34, 138),
    ];

    /// <summary>The large picture behind the road.</summary>
    public const string LANDSCAPE = "people/road_to_fair";

    private readonly CommunityChallenge m_Challenge;
    private readonly List<(Image Chest, Label Sign)> m_Stops = [];
    private readonly Node m_Cart;

    /// <summary>
    /// The index of the level at the first stop. If there are more levels than stops, the road leads on from the last levels that the club has
    /// reached.
    /// </summary>
    private readonly int m_First;

    public FairRoad(CommunityChallenge fair)
    {
        (m_Challenge, Size) = (fair, new Vector2(924, 330));
        Add(new Image(LANDSCAPE, 924));
        m_First = Math.Clamp(fair.LevelReached - 1, 0, Math.Max(0, fair.Levels.Count - m_Places.Length));
        for (var i = 0; i < Math.Min(fair.Levels.Count, m_Places.Length); i++)
        {
            var ((x, y, width), level) = (PlaceOf(stop: i), fair.Levels[m_First + i]);
            var chest = new Image(Fair.ChestOf(fair), width) { Position = new Vector2(x, y + width * 0.4f) };
            var (size, target) = (Fair.SizeOf(level.Title), Amounts.ShortFormatNumber(level.Target, 1_000));
            var sign = new Label($"{size}  {target}", TextLook.Soft, 20) { MaxWidth = 100 };
            m_Stops.Add((chest, sign));
            Add(chest);
            Add(new Frame("ui/label") { Size = new Vector2(114, 40), Position = new Vector2(x, -134), Content = { sign } });
        }
        m_Cart = new Node
        {
            Name = "ClubCart",
            Y = -50,
            Content =
            {
                new Image("people/cart", 148) { Scale = new Vector2(-1, 1) },
                new CommunityBadgeView(64, club: CommunityManager.Instance.CommunityID) { Position = new Vector2(25, 48) },
            },
        };
        // Before the first points, only the front of the cart is visible.
        Add(new Node { Size = new Vector2(904, 310), Clips = true, Content = { m_Cart } });
        Add(new Fit
        {
            Padding = new Edges(22, 8),
            Pivot = Anchors.Left,
            Position = new Vector2(-442, 122),
            Content =
            {
                new Frame("ui/label") { Stretch = 0 },
                new Row { Spacing = 10, Content = { new Image("icons/clock", 38), new TimeLabel(TimeLeft, TextLook.Light, 22) { MaxWidth = 520 } } },
            },
        });
    }

    /// <summary>Moves the cart without animation.</summary>
    public void Show(int points)
    {
        Tween.Kill(m_Cart);
        m_Cart.X = CartAt(points);
        for (var i = 0; i < m_Stops.Count; i++) Colour(i, isReached: i <= StopAt(points));
    }

    /// <summary>Animates the cart. A chest that it reaches gets its colours and hops.</summary>
    public void RollTo(int points)
    {
        var reached = StopAt(points);
        m_Cart.TweenX(CartAt(points), ROLL_SECONDS, Ease.InOutQuad).Replacing().OnComplete(() =>
        {
            if (reached < 0 || m_Stops[reached].Chest.Grey == 0) return;
            Colour(reached, isReached: true);
            var chest = m_Stops[reached].Chest;
            chest.TweenScale(1.25f, 0.13f, Ease.OutCubic).OnComplete(() => chest.TweenScale(1, 0.33f, Ease.OutBack));
        });
    }

    /// <summary>Shows all chests in the metal that the player has reached.</summary>
    public void Dress(string tier)
    {
        foreach (var (chest, _) in m_Stops) chest.Show(Fair.ChestOf(tier));
    }

    private Text TimeLeft() =>
        Text.Key("FAIR_OPENS_IN", ("TIME", Times.FormatTimeDays(TimeManager.Instance.SecondsUntil(m_Challenge.EndTime))));

    private void Colour(int stop, bool isReached)
    {
        var (chest, sign) = m_Stops[stop];
        chest.Grey = isReached ? 0 : 0.7f;
        chest.Tint = isReached ? "#FFFFFF" : "#C9D2E6";
        sign.Look = isReached ? TextLook.Gold : TextLook.Soft;
    }

    /// <summary>Returns the index of the last stop that the club has reached with these points; -1 if there is none.</summary>
    private int StopAt(int points) => Math.Clamp(m_Challenge.LevelAt(points) - m_First, -1, m_Stops.Count - 1);

    /// <summary>Returns the place of a stop. If there are fewer levels than places, the beginning of the road has none.</summary>
    private (float X, float Y, float Width) PlaceOf(int stop) => m_Places[Math.Max(0, m_Places.Length - m_Challenge.Levels.Count) + stop];

    /// <summary>Returns the cart's X position for the club's points. Between two stops, the cart never covers their chests.</summary>
    private float CartAt(int points)
    {
        var reached = StopAt(points);
        if (reached == m_Stops.Count - 1) return PlaceOf(stop: reached).X - 90;
        var (from, to) = (reached < 0 ? START : PlaceOf(stop: reached).X, PlaceOf(stop: reached + 1).X);
        var next = m_First + reached + 1;
        var (done, whole) = (next > 0 ? m_Challenge.Levels[next - 1].Target : 0, m_Challenge.Levels[next].Target);
        var part = Math.Max(0, (points - done) / (float)(whole - done));
        return float.Lerp(from, to, float.Lerp(reached < 0 ? 0 : BESIDE_CHEST, 1 - BESIDE_CHEST, part));
    }
}
