using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Hub;

/// <summary>The lobby: the village at evening, the kinds of tables in its middle, and the two hosts beside them.</summary>
public sealed class LobbyHub : Node
{
    private const float TALL_SCALE = 1.26f;
    private const float FOOT = 40;

    /// <summary>The distance from the middle of the cards down to the lower edge of their buttons.</summary>
    private const float CARDS_BELOW_MIDDLE = 282;

    /// <summary>The height of a host, with room for jumps.</summary>
    private const float HOST_HEIGHT = 640;

    private const float PEMBRIK_FADES = 0.2f;

    private readonly HubSelector m_Tables = new() { Size = Screen.Design };
    private readonly Mascot m_Host = new("host", new Vector2(380, 575)) { Pastime = "think" };
    private readonly Mascot m_Robin = new("robin", new Vector2(240, 375)) { Scale = new Vector2(0.91f), Y = 276, Pastime = "hop" };
    private readonly Node m_Halvestra;
    private readonly Node m_Pembrik;
    private readonly Village m_Village;
    private readonly TipBalloon m_Words = new() { Anchor = Anchors.BottomLeft, Position = new Vector2(330, 126), MaxWidth = 600 };

    /// <summary>The balloon with Mr Halvestra's latest words. Null before his first ones.</summary>
    private TipBalloon? m_Speech;

    public LobbyHub() : this([.. Features.Bring(static feature => feature.InLobby)]) { }

    public LobbyHub(IReadOnlyList<BaseHUDButton> places)
    {
        (Stretch, Haste) = (0, new Haste { IsFixed = true });
        m_Village = new Village(places, Say);
        m_Halvestra = new Node { Anchor = Anchors.BottomLeft, With = { new GivesWay("host") }, Content = { m_Host } };
        m_Pembrik = new Node
        {
            Anchor = Anchors.BottomRight,
            With = { new GivesWay("robin") },
            Content = { m_Village.UnderPembrik, m_Robin },
        };
        Add(new Scenery
        {
            Stretch = 0,
            Content =
            {
                new Backdrop(LoadingScreen.Today.InLobby) { Shade = 0.06f, FireflyColours = FireflyColours },
                new Shade("#0B1526B0", "#0B152600") { Anchor = Anchors.Top, Sides = (0, 0), Height = 190 },
                new Shade("#0B152600", "#0B1526A0") { Anchor = Anchors.Bottom, Sides = (0, 0), Height = 180 },
                m_Village,
                m_Halvestra,
                m_Pembrik,
                m_Tables,
                m_Words,
            },
        });
        Add(new LobbyHud(places));
        _ = Stage.Current.Host.Prepare([.. places.SelectMany(static place => place.Scenery)], isForLater: true);
    }

    /// <summary>The colours of a special table's fireflies, while such a table is announced or open. Empty at other times.</summary>
    private static IReadOnlyList<Colour> FireflyColours => TournamentManager.Instance.Tournaments.FirstOrDefault(static table =>
        table.Visuals is { TournamentSpecial: true } && (table.IsAnnouncing || TournamentManager.IsOpenNow(table))) is { } special
            ? TableLook.Of(special).Lights : [];

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var isTall = WindowShape.HasTwoRows;
        m_Tables.Scale = new Vector2(isTall ? TALL_SCALE : 1);
        m_Tables.Y = isTall ? 53 : 0;
        // In tall windows, the hosts stand below the cards, which take the whole width.
        var room = Extent.Y / 2 + m_Tables.Y - CARDS_BELOW_MIDDLE * TALL_SCALE - FOOT;
        m_Halvestra.Scale = m_Pembrik.Scale = new Vector2(isTall ? Math.Min(0.66f, room / HOST_HEIGHT) : 0.66f);
        m_Halvestra.Position = new Vector2(isTall ? 250 : 196, FOOT);
        m_Pembrik.Position = new Vector2(isTall ? -230 : -176, FOOT);
        m_Halvestra.Active = !m_Village.HasRow;
        // If there are no tables, the notice about this already shows Pembrik.
        m_Pembrik.Active = !m_Village.HasRow && !m_Tables.IsEmpty;
    }

    protected override void OnEnable()
    {
        Hear(LoadEvents.OnMainFadeOutCompleted, Greet);
        Hear(SceneLoadEvents.OnLoadingScreenEnded, Greet);
        Hear(HubEvents.OnWordsWanted, words => Run(Say(words)));
        // The player watches how the tables open. Until then, a press would lead away.
        Hear(HubEvents.OnIntroDone, () => Haste!.Begin(HubSelector.UNLOCK_SECONDS));
        Hear(HubEvents.OnPembrikBusy, isBusy => m_Robin.TweenAlpha(isBusy ? 0 : 1, PEMBRIK_FADES).Replacing());
    }

    protected override void OnStart()
    {
        if (!SceneLoadManager.HasInstance || !SceneLoadManager.Instance.IsLoadingScene) Greet();
    }

    /// <summary>
    /// Lets Mr Halvestra say one sentence, as soon as the player has nothing else to read, and he has finished the one before. Ends when the
    /// sentence has disappeared.
    /// </summary>
    private IEnumerator Say(PassingWords words)
    {
        if (words.Text.IsEmpty) yield break;
        yield return new Until(IsSilent);
        m_Host.Play("welcome");
        m_Speech = BalloonFor(words.About);
        m_Speech?.Remind(words.Text, isTrue: words.IsTrue, said: words.Said);
        yield return new Until(IsSilent);
    }

    internal TipBalloon? BalloonFor(HudPlace about) => m_Halvestra.Active ? m_Words : m_Village.BalloonAt(about);

    private bool IsSilent() => m_Speech is not { Active: true };

    /// <summary>Lets the hosts and the cards move. Called when the player can see the lobby.</summary>
    private void Greet()
    {
        m_Host.Play("welcome");
        m_Robin.Play("hop");
        m_Tables.Greet();
    }

    /// <summary>
    /// Everything but the upper edge. It isn't drawn while a popup hides the lobby. The upper edge is, since it shows the counters and the
    /// rewards that fly to them above popups.
    /// </summary>
    private sealed class Scenery : Node
    {
        public override bool IsInSight => !PopupManager.HasInstance || !PopupManager.Instance.HidesLobby;
    }
}
