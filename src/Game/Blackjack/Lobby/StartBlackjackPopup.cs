using Quillfern.Engine;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Blackjack.Lobby;

/// <param name="Tournament">The kind of table.</param>
/// <param name="Rebuy">The table at which the player wants more chips. Null if they are about to sit down.</param>
/// <param name="Missed">The chips that the player has asked for at this table but can't pay any more. 0 for none.</param>
public sealed record BlackjackBuyIn(Tournament Tournament, BaseGame? Rebuy = null, long Missed = 0) : IPopupArguments<StartBlackjackPopup>
{
    public bool IsAboutTable => Rebuy is not null;

    /// <summary>The popup in which the player has chosen the table. Null if they haven't come from such a popup.</summary>
    public BlackjackChoice? Choice { get; init; }
}

/// <summary>Asks for the buy-in at a blackjack table.</summary>
public sealed class StartBlackjackPopup : BuyInPopup<BlackjackBuyIn>, IIntroduced, IInsidePlace
{
    private const string AUTO_TOP_OFF_ENABLED = "blackjackAutoTopOffEnabled";

    private bool m_IsPrivate;

    /// <summary>
    /// Whether the player wants their stack to be filled up from their purse after each round. False until they have seen the switch.
    /// </summary>
    public static bool AutoTopOff
    {
        get => SaveAndLoadProxy.Instance.LoadBool(AUTO_TOP_OFF_ENABLED);
        private set
        {
            SaveAndLoadProxy.Instance.SaveBool(AUTO_TOP_OFF_ENABLED, value);
            GamesController.Instance.SendTopOff();
        }
    }

    public TipId? Introduction => Rebuy is null ? TipId.BlackjackIntro : null;
    public HudPlace Inside => HudPlace.Blackjack;

    protected override Tournament Table => Arguments.Tournament;
    protected override BaseGame? Rebuy => Arguments.Rebuy;
    protected override long Missed => Arguments.Missed;
    protected override long Stack => Arguments.Rebuy?.UserChips ?? 0;
    protected override TipId Help => TipId.BlackjackBuyIn;
    protected override Action? Back => Arguments.Choice is { } choice ? () => Show(choice) : null;

    protected override IReadOnlyList<Node> Options => Rebuy is null ? [TopOffSwitch(-218), PrivateSwitch()] : [TopOffSwitch(-264)];

    /// <summary>
    /// Switches the private table off again. Otherwise, a player who only wants to play would wait there alone the next time.
    /// </summary>
    protected override void OnHidden() => m_IsPrivate = false;

    protected override TournamentRequest Ask(long chips) => base.Ask(chips) with { IsPrivate = m_IsPrivate };

    private Node TopOffSwitch(float y) =>
        TopOffSwitch(SaveAndLoadProxy.Instance.ShowBool(AUTO_TOP_OFF_ENABLED, true), static on => AutoTopOff = on, "AUTO_TOP_OFF_WHEN_ROUND", y);

    private Node PrivateSwitch() => Option("PrivateTableToggle", m_IsPrivate, on => m_IsPrivate = on, "PRIVATE_TABLE", "PRIVATE_TABLE_WHEN", -298);
}
