using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leaderboards;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leaderboards;

/// <summary>The first three players on a podium on the village green. The third appears first, the winner last.</summary>
internal sealed class LeaderboardPodium : Node
{
    private const float FALL = 40, FALL_SECONDS = 0.66f, BETWEEN = 0.1f;
    private const int SPARKS = 6;

    /// <summary>Seconds until the light behind the winner appears, and seconds in which a spark swells or shrinks.</summary>
    private const float DARK = 0.4f, TWINKLE = 0.5f;

    private static readonly (float X, float Top, float Size)[] m_Places = [(0, 10, 150), (-223, -45, 120), (223, -73, 120)];

    public LeaderboardPodium(IReadOnlyList<LeaderboardUser> users)
    {
        (Size, Clips) = (new Vector2(1052, 336), true);
        Add(new Frame("ui/frame_felt") { Stretch = 0 });
        if (users.Count > 0) AddRays();
        Add(new Image("fx/glow", 620) { Y = 70, Light = true, Tint = "#FFE9A077" });
        Add(new Image("people/podium", 700) { Y = -64 });
        Add(new Image("characters/host_cheer", 216) { Position = new Vector2(-430, -40) });
        Add(new Image("characters/robin", 176) { Position = new Vector2(432, -62) });
        for (var i = 0; i < m_Places.Length; i++) Drop(i < users.Count ? Stand(users[i], i) : Vacancy(i), (m_Places.Length - i) * BETWEEN);
        if (users.Count > 0) AddSparks();
    }

    private void AddRays()
    {
        var rays = new TurningRays(900) { Y = 60, Alpha = 0, Scale = Vector2.Zero };
        Add(rays);
        rays.TweenAlpha(0.3f, 0.15f, Ease.Linear).Delay(DARK);
        rays.TweenScale(0.9f, 1, Ease.OutExpo).Delay(DARK);
    }

    /// <summary>Adds sparks around the winner. They shine one after the other, in random order.</summary>
    private void AddSparks()
    {
        var (x, top, size) = m_Places[0];
        var order = Enumerable.Range(0, SPARKS).ToArray();
        Random.Shared.Shuffle(order);
        for (var i = 0; i < SPARKS; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / SPARKS);
            var place = new Vector2(x + cos * size * 0.66f, top + size * (0.5f + 0.6f * sin));
            var spark = new Image("fx/spark", 64) { Light = true, Scale = Vector2.Zero, Position = place };
            Add(spark);
            Twinkle(spark, DARK + order[i] * 2 * TWINKLE);
        }
    }

    private static void Twinkle(Image spark, float delay) => spark.TweenScale(1, TWINKLE, Ease.InOutQuad).Delay(delay).OnComplete(() =>
        spark.TweenScale(0, TWINKLE, Ease.InOutQuad).OnComplete(() => Twinkle(spark, 2 * TWINKLE * (SPARKS - 1))));

    private static Node Stand(LeaderboardUser user, int place)
    {
        var (x, top, size) = m_Places[place];
        return new Node
        {
            X = x,
            Content =
            {
                new Node { Y = top + size / 2 - 4, Content = { LeaderboardEntryView.PictureOf(user, size, size * 0.8f) } },
                ShieldOf(LeaderboardEntryView.LeagueOf(user), size, top),
                LeaderboardEntryView.CupOf(user, 62, new Vector2(size * 0.47f, top + 24)),
                new Label(LeaderboardEntryView.NameOf(user), TextLook.Light, 24) { Y = top - 39, Smallest = 10, MaxWidth = 168 },
                new Label(Amounts.Written(user.Score), TextLook.Gold, 22) { Y = top - 63, MaxWidth = 180 },
                new PressArea(() => LeaderboardEntryView.Open(user)) { Size = new Vector2(200, size), Y = top + size / 2 - 20 },
            },
        };
    }

    private static ImageLeagueView ShieldOf(LeaguePlace? league, float size, float top)
    {
        var shield = new ImageLeagueView(50, showRank: false) { Position = new Vector2(-size * 0.44f, top + 24) };
        shield.SetLeague(league);
        return shield;
    }

    private static Node Vacancy(int place)
    {
        var (x, top, size) = m_Places[place];
        return new Node
        {
            X = x,
            Content =
            {
                new Node { Y = top + size / 2 - 4, Content = { new Image("ui/avatar_blank", size * 0.745f), new Image("ui/avatar_frame", size) } },
                ShieldOf(LeagueManager.Instance.LeaguesAvailable ? LeaguePlace.Unranked : (LeaguePlace?)null, size, top),
                new Label("–", TextLook.Plain, 30) { Y = top - 42 },
            },
        };
    }

    private void Drop(Node winner, float delay)
    {
        Add(winner);
        (winner.Y, winner.Alpha) = (FALL, 0);
        winner.TweenY(0, FALL_SECONDS, Ease.OutExpo).Delay(delay);
        winner.TweenAlpha(1, 0.15f, Ease.Linear).Delay(delay);
    }
}
