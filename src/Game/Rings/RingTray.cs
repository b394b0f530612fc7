/*
 * Lays out rings as cells of a grid, either the player's own or those of another player, whose
 * amounts are then passed in. Fill rebuilds the grid when the tray is enabled and whenever
 * RingManager raises Changed, so a cell works out its looks just once, in its constructor.
 * Pressing a ring that the player has won opens a popup, while pressing a missing one calls back
 * into the tray, which shows a balloon with the open tables.
 */
using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Rings;

/// <summary>A jeweller's tray with the rings that the player has won, and those that can be won now.</summary>
internal sealed class RingTray : Frame
{
    /// <summary>
    /// The grid and Place share this size, so their cells agree. The labels in a cell, at most 204
    /// wide, have to fit into its 212.
    /// </summary>
    private static readonly Vector2 m_Place = new(212, 300);

    private readonly IReadOnlyDictionary<int, long>? m_Others;
    private readonly Grid m_Grid = new(4, m_Place) { Spacing = new Vector2(12) };

    /// <param name="others">
    /// How many of each ring another player has, by item number. Null for the player's own rings, which can be put on.
    /// </param>
    public RingTray(IReadOnlyDictionary<int, long>? others = null) : base("ui/frame_felt")
    {
        m_Others = others;
        Stretch = 0;
        Add(m_Grid);
    }

    protected override void OnEnable()
    {
        // Changed tells only of later changes, so Fill also runs once right away.
        Hear(RingManager.Instance.Changed, Fill);
        Fill();
    }

    private void Fill()
    {
        m_Grid.Clear();
        foreach (var ring in RingManager.Instance.GetAllRings())
        {
            // A ring that the other player lacks has no entry and counts as 0.
            var won = m_Others is null ? Items.InventoryManager.Instance.GetInventoryAmount(ring) : m_Others.GetValueOrDefault(ring.ItemId);
            // A ring with 0 wins stays only while a table for it is open. One with 1 win or more
            // stays even if its tables are closed.
            if (won == 0 && TournamentAchievementManager.Instance.GetOpenTournament(ring) is null) continue;
            m_Grid.Add(new Place(ring, won, m_Others is null, Explain));
        }
    }

    /// <summary>Shows at which tables the player can win a ring now, and how many cups they have there.</summary>
    private void Explain(Place place)
    {
        var at = ToLocal(place.WorldPosition);
        // Rings in the upper row have no room above them for the balloon.
        var balloon = new InfoBalloon(leansLeft: at.X > 0, hangs: at.Y > 0) { Name = "RingInfo", Position = at };
        // The former balloon has the same name. It has to go before the new one is added, or Find
        // could return the new one.
        Find(balloon.Name)?.Destroy();
        Add(balloon);
        var tables = new Column { Spacing = 10 };
        foreach (var table in TournamentAchievementManager.Instance.GetTournamentsByRing(place.Ring).Where(TournamentManager.IsOpenNow))
        {
            // These count within the current level: with a progress of 7, a previous target of 5
            // and a target of 10, the label reads 2 / 5.
            var (won, all) = TournamentAchievementManager.Instance.CountCups(table);
            tables.Add(new Node
            {
                Size = new Vector2(360, 38),
                Content =
                {
                    new Label(TableFacts.NameOf(table), TextLook.Faint, 25) { Anchor = Anchors.Left, MaxWidth = 240 },
                    new Label($"{won} / {all}", TextLook.DarkBold, 25) { Anchor = Anchors.Right, MaxWidth = 110 },
                },
            });
        }
        balloon.Show(Text.Key("CUPS_EARN_RING"), tables);
    }

    private sealed class Place : Pressable
    {
        private readonly Action<Place>? m_Explain;

        /// <param name="explain">Explains where a ring comes from, if the player hasn't won it.</param>
        public Place(ItemData ring, long won, bool isOwn, Action<Place> explain)
        {
            Ring = ring;
            // Null also marks the ring as won, and OnPress then opens the popup instead of the
            // balloon.
            m_Explain = won > 0 ? null : explain;
            // Worn is the ring of the logged-in player, so it must not light up a cell in another
            // player's tray.
            var isWorn = isOwn && RingManager.Instance.Worn == ring.ItemId && won > 0;
            Name = ring.LanguageKeyName;
            Size = m_Place;
            Interactable = isOwn && (won > 0 || TournamentAchievementManager.Instance.GetTournamentsByRing(ring).Any());
            Add(new Frame(isWorn ? "ui/frame_lit" : "ui/frame_row") { Stretch = 0, Alpha = isWorn ? 1 : won > 0 ? 0.85f : 0.4f });
            Add(new RingView(ring, won, 186) { Y = 34 });
            Add(new Label(Text.Key(ring.LanguageKeyName), isWorn ? TextLook.DarkBold : TextLook.Plain, 25)
            {
                Y = -80,
                Wraps = true,
                PrefersOneLine = true,
                LineHeight = 0.95f,
                MaxWidth = 204,
                Alpha = won > 0 ? 1 : 0.6f,
            });
            Add(new Label(isWorn ? Text.Key("EQUIPPED") : WonText(won), isWorn ? TextLook.Faint : TextLook.Soft, 20)
            {
                Y = -118,
                Wraps = true,
                PrefersOneLine = true,
                LineHeight = 0.95f,
                MaxWidth = 204,
                Alpha = won > 0 ? 1 : 0.7f,
            });
        }

        public ItemData Ring { get; }

        protected override void OnPress()
        {
            if (m_Explain is null) PopupManager.Instance.Show(new RingToWear(Ring));
            else m_Explain(this);
        }

        protected override void OnMoved() => Scale = new Vector2(1 - 0.025f * Down);
    }

    /// <summary>
    /// The invariant culture writes plain digits, so 1234 wins appear without a separator.
    /// </summary>
    internal static Text WonText(long won) => won switch
    {
        0 => Text.Key("NOT_WON_YET"),
        1 => Text.Key("WON_ONCE"),
        _ => Text.Key("WON_X_TIMES", ("TIMES", won.ToString(CultureInfo.InvariantCulture))),
    };
}
