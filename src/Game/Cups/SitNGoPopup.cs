using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Hints;
using Quillfern.Game.Items;
using Quillfern.Game.Lobby;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Cups;

/// <param name="Last">The table whose cup has been played for, when the player wants another one.</param>
public sealed record CupOffer(Tournament Tournament, BaseGame? Last = null) : IPopupArguments<SitNGoPopup>;

/// <summary>A table with a cup: the stage on which the prizes already stand, and the stairs that the blinds climb.</summary>
public sealed class SitNGoPopup : BasePopup<CupOffer>
{
    private const int MOST_STAIRS = 7;
    private const float STAIR = 124;

    private Button? m_Button;

    public override bool ShowsPurse => true;

    private Tournament Table => Arguments.Tournament;

    private bool HasTicket => Table.Template.FeeItemId >= 0 && InventoryManager.Instance.GetInventoryAmount(Table.Template.FeeItemId) > 0;

    protected override Node Build()
    {
        m_Button = MakeButton();
        return new PopupPanel(TableFacts.NameOf(Table), Hide)
        {
            Size = new Vector2(1460, 920),
            Y = -18,
            Content =
            {
                new Node { Y = 190, Content = { new Image("cups/stage", 1340), new CupStage(Table) } },
                Stairs(),
                Fee(),
                new RoundButton("ui/btn_round_blue", "icons/help", static () => TipManager.Instance.ShowTip(TipId.SitNGo, force: true), 112) { Name = "HelpButton", Position = new Vector2(-708, 438) },
                m_Button,
            },
        };
    }

    private Node Stairs()
    {
        var template = Table.Template;
        var stairs = new Node
        {
            Name = "Stairs",
            Position = new Vector2(-236, -218),
            Content =
            {
                new Candle(0.8f) { Position = new Vector2(-396, 108), Scale = new Vector2(0.62f) },
                new Label(Text.Key("BLINDS_CLIMB_EVERY_X", ("MINUTES", Written(template.BlindRaiseAfterSeconds / 60))), TextLook.DarkBold, 28)
                {
                    Pivot = Anchors.Left,
                    Position = new Vector2(-352, 122),
                    MaxWidth = 740,
                },
                new Label(Text.Key("EVERYBODY_BEGINS_WITH_X", ("CHIPS", Written(template.TournamentStartingChips))), TextLook.Faint, 24)
                {
                    Pivot = Anchors.Left,
                    Position = new Vector2(-352, 86),
                    MaxWidth = 740,
                },
            },
        };
        foreach (var (i, level) in template.BlindLevels.Take(MOST_STAIRS).Index())
        {
            var height = 66 + i * 30;
            var step = new Frame(i == 0 ? "cups/step_lit" : "cups/step")
            {
                Pivot = Anchors.Bottom,
                Size = new Vector2(STAIR, height),
                Position = new Vector2((i - MOST_STAIRS / 2) * STAIR, -190),
                Content =
                {
                    new Label($"{Written(level.SmallBlind)} / {Written(level.BigBlind)}", TextLook.Light, 24) { Anchor = Anchors.Top, Pivot = Anchors.Centre, Y = -45, MaxWidth = 112 },
                },
            };
            step.Scale = new Vector2(1, 0);
            step.TweenScale(1, 0.3f, Ease.OutBack).Delay(0.35f + i * 0.04f);
            stairs.Add(step);
        }
        var pawn = new Image("board/pawn_ember", 76) { Position = new Vector2(-372, 60), Alpha = 0 };
        pawn.TweenAlpha(1, 0.1f, Ease.Linear).Delay(0.7f);
        pawn.TweenY(-76, 0.33f, Ease.OutBounce).Delay(0.7f);
        stairs.Add(pawn);
        return stairs;
    }

    private Node Fee()
    {
        var hasTicket = HasTicket;
        return new Node
        {
            Position = new Vector2(472, -166),
            Content =
            {
                new Label(Text.Key("BUY_IN"), TextLook.Faint, 26) { Pivot = Anchors.Left, X = -196 },
                new Row
                {
                    Pivot = Anchors.Right,
                    X = 196,
                    Spacing = 10,
                    Content =
                    {
                        new Image(hasTicket ? "items/ticket_sitngo" : "icons/chips") { Size = new Vector2(48) },
                        new Label(hasTicket ? Text.Key("ONE_TICKET") : Written(Table.MinBuyin), TextLook.DarkBold, 34) { Name = "BuyIn" },
                    },
                },
            },
        };
    }

    private Button MakeButton()
    {
        var (look, text) = Table switch
        {
            { State: TournamentState.Maintenance } => ("ui/btn_grey", Text.Key("MAINTENANCE")),
            _ when HasTicket => ("ui/btn_orange", Text.Key("USE_TICKET")),
            { Locked: true } => ("ui/btn_grey", Text.Key("LEVEL_X", ("LEVEL", Written(Table.Template.Level)))),
            _ => ("ui/btn_orange", Text.Key("TAKE_A_SEAT")),
        };
        return new Button(look, text, Play, 44) { Name = "PlayButton", Size = new Vector2(396, 120), Position = new Vector2(472, -306) };
    }

    private void Play()
    {
        if (HasTicket) SitDown(Table.MinBuyin);
        else SeatChecks.SitDown(Table, new BuyInRange(Table.MinBuyin, Table.MinBuyin, 1), Table.MinBuyin, SitDown);
    }

    private void SitDown(long fee)
    {
        TableStarter.Instance.StartTournament(new TournamentRequest(Table, fee));
        Arguments.Last?.RequestLeave();
        // From the lobby the next scene takes the popup away.
        if (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE) Hide();
        else m_Button?.IsWaiting = true;
    }

    private static string Written(long amount) => Amounts.StringFormatCurrencyWithoutSymbol(amount);
}
