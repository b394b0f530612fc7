using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Leaderboards;

namespace Quillfern.Game.Leaderboards.Trophies;

/// <summary>
/// A shelf with a player's trophies, and the number of each kind. A press on a trophy lists where those of its kind were won.
/// </summary>
public sealed class TrophyCase : Node
{
    private const float CUP = 136, ROOM = 178;

    private static readonly Text m_Events = Text.Key("EVENTS");

    private readonly IReadOnlyList<UserTrophyData> m_Trophies;

    public TrophyCase(IReadOnlyList<UserTrophyData> trophies, float width)
    {
        m_Trophies = trophies;
        Size = new Vector2(width, 168);
        Add(new Frame("ui/shelf") { Anchor = Anchors.Bottom, Size = new Vector2(width, 38) });
        TrophyData[] kinds = [.. TrophyManager.Instance.Trophies];
        for (var i = 0; i < kinds.Length; i++) Add(Cup(kinds[i], (i - (kinds.Length - 1) / 2f) * ROOM));
    }

    private CupButton Cup(TrophyData kind, float x)
    {
        var count = Of(kind).Sum(static trophy => trophy.Amount);
        var cup = new CupButton(() => Explain(kind, x))
        {
            Name = kind.TrophyKey,
            Size = new Vector2(CUP),
            Position = new Vector2(x, 14),
            Content = { new Image($"prizes/cup_{kind.TrophyKey.ToLowerInvariant()}", CUP) { Alpha = count == 0 ? 0.4f : 1, Grey = count == 0 ? 1 : 0 } },
        };
        if (count > 0)
            cup.Add(new Frame("ui/label")
            {
                Size = new Vector2(56, 38),
                Position = new Vector2(56, -52),
                Content = { new Label(count.ToString(CultureInfo.InvariantCulture), TextLook.Plain, 22) { Name = "Amount", MaxWidth = 44 } },
            });
        return cup;
    }

    /// <summary>Lists where the trophies of one kind were won. The names of the leaderboards may have to be loaded first.</summary>
    private async void Explain(TrophyData kind, float x)
    {
        var column = new Column { Spacing = 10 };
        var balloon = new InfoBalloon(leansLeft: x > 0) { Name = "TrophyInfo", Position = new Vector2(x, 64) };
        Find("TrophyInfo")?.Destroy();
        Add(balloon);
        balloon.Show(Text.Key(kind.LanguageKeyTrophyName), column);
        var cups = Of(kind).ToArray();
        if (cups.Any(static cup => LeaderboardManager.Instance.GetLeaderboardsByLeaderboardID(cup.LeaderboardID) is null))
        {
            column.Add(new Loader(60));
            await LeaderboardManager.Instance.FetchLeaderboardData();
            if (column.IsDestroyed) return;
            column.Clear();
        }
        var places = cups.OrderByDescending(static cup => NameOf(cup.LeaderboardID) == m_Events).ThenByDescending(static cup => cup.LeaderboardID)
            .GroupBy(static cup => NameOf(cup.LeaderboardID));
        foreach (var place in places) column.Add(Entry(place.Key, place.Sum(static cup => cup.Amount)));
        if (cups.Length == 0) column.Add(new Label(Text.Key("NO_TROPHIES_YET"), TextLook.Faint, 24) { MaxWidth = 380, Wraps = true });
    }

    private IEnumerable<UserTrophyData> Of(TrophyData kind) => m_Trophies.Where(trophy => trophy.TrophyID == kind.TrophyID);

    /// <summary>Returns the kind of table at which the trophies of a leaderboard are won. All events have the same name.</summary>
    private static Text NameOf(int board)
    {
        if (LeaderboardManager.Instance.GetLeaderboardsByLeaderboardID(board) is not { } found
            || ItemManager.Instance.GetItemData(found.ItemID) is not { } ring || ring.HasTag(ItemTags.SPECIAL_RING)) return m_Events;
        var table = TournamentAchievementManager.Instance.GetTournamentsByRing(ring).FirstOrDefault(static table => !table.LimitedTime);
        return table is null ? Text.Key(ring.LanguageKeyName) : TableFacts.NameOf(table);
    }

    private static Node Entry(Text place, int count) => new()
    {
        Size = new Vector2(340, 34),
        Content =
        {
            new Label(place, TextLook.Faint, 24) { Anchor = Anchors.Left, MaxWidth = 270 },
            new Label(count.ToString(CultureInfo.InvariantCulture), TextLook.DarkBold, 26) { Anchor = Anchors.Right },
        },
    };

    private sealed class CupButton(Action press) : Pressable
    {
        protected override void OnPress() => press();
        protected override void OnMoved() => Scale = new Vector2(1 - 0.04f * Down);
    }
}
