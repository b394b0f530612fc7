using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Friends;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Cups;

/// <summary>The prizes of a cup on a stage, each on a block with its amount. They drop into their places.</summary>
internal sealed class CupStage : Node
{
    private readonly Tournament m_Table;
    private readonly PlayerData? m_Friend;

    /// <summary>The ring or ticket that players can win at the table. Null if there is none.</summary>
    private readonly ItemData? m_Prize;

    /// <param name="table">The kind of table.</param>
    /// <param name="friend">A friend who already sits at the table. Null for none.</param>
    public CupStage(Tournament table, PlayerData? friend = null)
    {
        (m_Table, m_Friend) = (table, friend);
        var prizes = table.Prizes;
        m_Prize = TournamentAchievementManager.Instance.GetItemByTournament(table);
        var (place, size) = friend is null && m_Prize is null ? (new Vector2(-300, 14), 0.9f) : (new Vector2(472, -34), 0.66f);
        Lock = table.Locked ? new TableLock(table.Template.Level, hasChains: false) { Position = place, Scale = new Vector2(size) } : null;
        Add(new Image("fx/rays", 600) { Y = 40, Light = true, Alpha = 0.35f });
        if (prizes.Count > 0) Place("cups/pedestal_1", "lobby/feature_sitngo", 244, new Vector2(0, -84), 166, prizes[0], 42, 0);
        if (prizes.Count > 1) Place("cups/pedestal_2", "cups/trophy_silver", 190, new Vector2(268, -107), 122, prizes[1], 34, 0.1f);
        var (person, players) = (new Image("icons/person", 36),
            new Label(Text.Key("X_PLAYERS", ("AMOUNT", $"{table.Template.SeatCount}")), TextLook.Plain, 25) { MaxWidth = 130 });
        // The poker party has more seats than usual.
        if (TournamentManager.EventOf(table) is { Kind: GameEventKinds.POKER_PARTY })
        {
            players.Look = TextLook.Gold;
            foreach (var part in (Node[])[person, players]) part.TweenScale(1.06f, 0.75f, Ease.InOutSine).Forever(Rounds.Yoyo);
        }
        var hasLeagues = TournamentManager.Instance.HasLeagues;
        var (experience, leaguePoints) = TableBadge.FactorsAt(table);
        Add(new Frame("ui/label")
        {
            Size = new Vector2(336, 56),
            Position = new Vector2(-300, -134),
            Content =
            {
                new Row
                {
                    Spacing = 4,
                    Content =
                    {
                        person, players,
                        new Image("icons/star", 34), new Label($"{experience}×", TextLook.Plain, 25),
                        new Image("icons/league_points", 34) { Active = hasLeagues },
                        new Label($"{leaguePoints}×", TextLook.Plain, 25) { Active = hasLeagues },
                    },
                },
            },
        });
        if (TableBadge.Of(table) is { } badge)
        {
            badge.Position = new Vector2(268, 122);
            Add(badge);
        }
        Add(new TableMarks(table) { Position = new Vector2(436, 122) });
        ShowCompany();
        if (Lock is not null) Add(Lock);
    }

    /// <summary>The lock in front of the table. Null if the table was already open to the player when the stage was built.</summary>
    public TableLock? Lock { get; }

    /// <summary>Writes a prize for a sign with room for seven digits.</summary>
    internal static Text PrizeText(long prize) => Amounts.ShortFormatNumberRichText(prize, 10_000_000);

    /// <summary>
    /// Shows the friend who is waiting for the player. Without one, shows who has won the most rings, or the ticket that players can win here.
    /// </summary>
    private void ShowCompany()
    {
        if (m_Friend is { } friend)
        {
            Add(new Face(friend.UserId, friend.Avatar, 150, friend.Level) { Position = new Vector2(-300, 76) });
            Add(new Label(Text.Key("JOIN_X_AT_THE_TABLE", ("NAME", friend.NickName)), TextLook.Light, 26)
            { Position = new Vector2(-300, -52), MaxWidth = 336, Wraps = true });
        }
        else if (m_Prize is { } item)
        {
            if (!item.HasTag(ItemTags.TICKET))
            {
                Add(new RingPoster(m_Table, item) { Position = new Vector2(-300, 26) });
                return;
            }
            Add(new Image(item.Drawing, 230) { Position = new Vector2(-300, 62) });
            Add(new Label(Text.Key(item.LanguageKeyName), TextLook.Light, 26) { Position = new Vector2(-300, -66), MaxWidth = 336 });
        }
    }

    /// <param name="above">The distance from the middle of the block up to the middle of the cup.</param>
    private void Place(string block, string cup, float width, Vector2 place, float above, long prize, float type, float delay)
    {
        Add(new Image(block, 236) { Position = place });
        var trophy = new Image(cup, width) { Position = place + new Vector2(0, above + 160), Alpha = 0 };
        trophy.TweenAlpha(1, 0.1f, Ease.Linear).Delay(delay + 0.2f);
        trophy.TweenY(place.Y + above, 0.33f, Ease.OutBack).Delay(delay + 0.2f);
        Add(trophy);
        Add(new Label(PrizeText(prize), TextLook.Gold, type)
        {
            Position = place + new Vector2(0, type > 40 ? -19 : -10),
            MaxWidth = 170,
        });
    }
}

/// <summary>Sets the offers of special cups and wheels apart from ordinary ones. For ordinary tables, the nodes are empty.</summary>
internal static class SpecialLook
{
    /// <summary>Creates a light in the table's colour.</summary>
    public static Node Light(Tournament table, Vector2 size, float strength = 1) =>
        table.Visuals is { TournamentSpecial: true } look && Colour.TryParse(look.TournamentColor, out var colour)
            ? new Image("fx/glow") { Size = size, Tint = colour, Alpha = strength, Scaling = Scaling.Stretched } : new Node();

    /// <summary>Creates the table's emblem twice, to the left and to the right.</summary>
    /// <param name="table">The kind of table.</param>
    /// <param name="aside">The distance of each emblem from the middle.</param>
    /// <param name="size">The width of an emblem.</param>
    public static Node Emblems(Tournament table, float aside, float size) =>
        table.Visuals is { TournamentSpecial: true, TournamentLogoUrl: { Length: > 0 } logo }
            ? new Node
            {
                new RemotePicture(logo) { Size = new Vector2(size), X = -aside },
                new RemotePicture(logo) { Size = new Vector2(size), X = aside },
            }
            : new Node();
}
