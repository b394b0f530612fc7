/*
 * Shows one table at a time in nodes that are built once and then reused. The constructor lays out
 * the fixed parts, and each call of Show overwrites the texts and refills the badge, marks and
 * notes for the table it is given. Show also starts ShowPile, which sets a pile of chips at once
 * and may replace it later, when a download ends. m_Table ties the two together: it holds the
 * table shown last, so that a late picture can be matched against it.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Tables;

/// <summary>The upper half of the popup for choosing a table. It describes one table.</summary>
internal sealed class TableDetails : Node
{
    private const float NAME_Y = 312, PILE = 330;

    private static readonly Vector2 m_Sheet = new(302, 112), m_Inside = new(370, 298), m_Own = new(330, 250);

    private readonly Node m_Felt = new Node { Position = new Vector2(-326, 188) };
    private readonly Image m_Pile = new("lobby/pile_1", PILE) { Y = 6 };
    private readonly Node m_Lock = new()
    {
        new Image("fx/glow", 260) { Tint = "#0B1526" },
        new Image("icons/lock", 136) { Y = 6 },
    };

    private readonly Node m_Badge = new() { Y = 118 };
    private readonly Node m_Marks = new() { Position = new Vector2(142, -106) }, m_Notes = new() { Position = new Vector2(-130, -122) };
    private readonly Label m_Name =
        new("", TextLook.DarkBold, 42) { Name = "TableName", Pivot = Anchors.Left, Position = new Vector2(-102, NAME_Y), MaxWidth = 440 };
    private readonly Label m_Number = new("", TextLook.Faint, 24) { Pivot = Anchors.Right, Position = new Vector2(518, 310) };
    private readonly Label m_Rules = new("", TextLook.Dark, 23) { Name = "Rules", Pivot = Anchors.Left, Position = new Vector2(-102, 284), MaxWidth = 620 };
    private readonly Label m_Blinds = TableFacts.Value("", 270, 34, -20), m_Range = TableFacts.Value("", 270, 34, -20);
    private readonly Label m_Seats = Fact(158), m_Experience = Fact(-150), m_LeaguePoints = Fact(72);
    /// <summary>
    /// Set by ShowPile before its download starts and compared afterwards, because another table
    /// may have been shown in the meantime.
    /// </summary>
    private Tournament? m_Table;
    private readonly MultiplierStars m_Stars = new() { Position = new Vector2(-222, -18) }, m_LeagueStars = new() { Position = new Vector2(0, -18) };

    public TableDetails()
    {
        m_Felt.Add(new Frame("ui/frame_felt") { Size = new Vector2(384, 312) });
        m_Felt.Add(m_Pile);
        m_Felt.Add(m_Lock);
        m_Felt.Add(m_Badge);
        // The clipping node is 14 units narrower and lower than the felt's frame, so marks are cut
        // off before they cover its edge. The notes are added to the felt itself and aren't
        // clipped.
        m_Felt.Add(new Node { Size = m_Inside, Clips = true, Content = { m_Marks } });
        m_Felt.Add(m_Notes);
        Add(m_Felt);
        Add(m_Name);
        Add(m_Number);
        Add(m_Rules);
        Add(Place(TableFacts.Sheet(m_Sheet, Text.Key("BLINDS"), m_Blinds), 49));
        Add(Place(TableFacts.Sheet(m_Sheet, Text.Key("BUY_IN"), m_Range), 367));
        var facts = new Frame("ui/frame_well")
        {
            Size = new Vector2(620, 104),
            Position = new Vector2(208, 84),
            Content =
            {
                Heading("icons/star", "EXPERIENCE", -288, 168),
                m_Stars,
                m_Experience,
                Heading("icons/friends", "SEATS", 156, 104),
                m_Seats,
            },
        };
        Add(facts);
        // Without leagues, the league's stars and label get no parent. Show still fills them, but
        // they don't appear. This is decided once for the lifetime of the node.
        if (!TournamentManager.Instance.HasLeagues) return;
        facts.Add(Heading("icons/league_points", "LEAGUE", -66, 168));
        facts.Add(m_LeagueStars);
        facts.Add(m_LeaguePoints);
    }

    /// <param name="number">The text with the table's number in the list.</param>
    /// <param name="all">The tables in the list. The stars compare this table with the best of them.</param>
    /// <param name="animated">Whether the pile of chips jumps into its place.</param>
    /// <param name="isDearer">Whether the player has moved on from a cheaper table. Then the stars jump, too.</param>
    public void Show(Tournament table, Text number, IReadOnlyList<Tournament> all, bool animated, bool isDearer)
    {
        // Runs up to its download before it returns, so the pile is already in place for the next
        // lines. The fading of a locked table is set on the same image and therefore also applies
        // to a picture that arrives later.
        ShowPile(table);
        (m_Pile.Alpha, m_Pile.Grey, m_Lock.Active) = table.Locked ? (0.6f, 0.7f, true) : (1, 0, false);
        m_Name.Text = TableFacts.NameOf(table);
        m_Number.Text = number;
        m_Rules.Text = TableFacts.RulesOf(table);
        // With rules below it, the name moves up from 312 to 326 to make room for their line at
        // 284.
        m_Name.Y = m_Rules.Text.IsEmpty ? NAME_Y : NAME_Y + 14;
        m_Blinds.Text = TableFacts.Blinds(table);
        m_Range.Text = TableFacts.Range(BuyInRange.Of(table));
        m_Seats.Text = Amounts.Written(table.Template.SeatCount);
        var (experience, leaguePoints) = TableBadge.FactorsAt(table);
        m_Experience.Text = $"{experience}×";
        m_LeaguePoints.Text = $"{leaguePoints}×";
        // The list must hold at least one table, as Max throws on an empty one.
        m_Stars.Update(experience, all.Max(static one => TableBadge.FactorsAt(one).Experience));
        m_LeagueStars.Update(leaguePoints, all.Max(static one => TableBadge.FactorsAt(one).LeaguePoints));
        m_Badge.Clear();
        if (TableBadge.Of(table) is { } badge) m_Badge.Add(badge);
        m_Marks.Clear();
        m_Marks.Add(new TableMarks(table));
        m_Notes.Clear();
        m_Notes.Add([.. Features.Bring(feature => feature.AtChoice(table))]);
        if (animated) Pop(m_Pile, 1.2f);
        if (!animated || !isDearer) return;
        foreach (var stars in (MultiplierStars[])[m_Stars, m_LeagueStars]) Pop(stars, 1.2f);
    }

    /// <summary>
    /// Shows the server's picture of the table, if there is one. Until it has been downloaded, a pile of chips takes its place.
    /// </summary>
    private async void ShowPile(Tournament table)
    {
        (m_Table, m_Pile.Size) = (table, new Vector2(PILE, 0));
        // The size was reset above because an earlier table's downloaded picture may have left its
        // own. The pile depends on the smallest buy-in: 20,000 gives the second pile, 200,000 the
        // third.
        m_Pile.Show(TableFacts.PileOf(table));
        if (table.Template.LocationIconUrl is not { Length: > 0 } address) return;
        // If table B is shown while A's picture is loading, m_Table is B and A's picture is
        // dropped. Without a picture, the pile stays.
        if (await DownloadManager.Instance.GetPicture(address) is { } own && !IsDestroyed && m_Table == table) (m_Pile.Picture, m_Pile.Size) = (own, m_Own);
    }

    /// <summary>
    /// The width keeps a long translation out of the next heading: EXPERIENCE starts at -288 + 38 =
    /// -250 and ends by -82, before LEAGUE at -66.
    /// </summary>
    private static Node Heading(string icon, string key, float x, float width) => new()
    {
        Position = new Vector2(x, 20),
        Content =
        {
            new Image(icon, 34) { X = 16 },
            new Label(Text.Key(key), TextLook.Faint, 22) { Pivot = Anchors.Left, X = 38, MaxWidth = width },
        },
    };

    private static Label Fact(float x) => new("", TextLook.DarkBold, 34) { Pivot = Anchors.Left, Position = new Vector2(x, -17) };

    private static Node Place(Node sheet, float x)
    {
        sheet.Position = new Vector2(x, 208);
        return sheet;
    }

    private static void Pop(Node node, float size)
    {
        // A jump that is still running would otherwise leave the node enlarged at the start of the
        // new one.
        Tween.Kill(node);
        node.Scale = Vector2.One;
        node.TweenScale(size, 0.1f, Ease.OutCubic).OnComplete(() => node.TweenScale(1, 0.2f, Ease.OutBack));
    }
}
