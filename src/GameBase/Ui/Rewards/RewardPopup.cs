using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.Protocol.Purse;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// A reward that the player already owns. Its counter doesn't show the reward until <paramref name="Held"/> is disposed of. That happens
/// when the reward has flown to the counter, or at the latest when the popup closes.
/// </summary>
public sealed record Reward(RewardType Type, Text Title, long Amount, IDisposable? Held = null) : IPopupArguments<RewardPopup>
{
    /// <summary>A small line below the amount.</summary>
    public Text Note { get; init; }

    /// <summary>
    /// The part of the amount that comes from the player's rank. The banner counts it up after the player has read the amount without it. 0
    /// for none.
    /// </summary>
    public long Bonus { get; init; }

    /// <summary>Whether the reward is shown at a table where the game continues. The table then isn't dimmed.</summary>
    public bool IsAtTable { get; init; }

    /// <summary>Whether the reward is shown during a hand, so that the banner must cover neither players nor cards.</summary>
    public bool IsOverHand { get; init; }

    /// <summary>
    /// Whether the window behind the banner stays bright and usable, because the player can claim more there. If the player closes the window,
    /// the same holds for what is behind it. The banner gives way when the player turns to something else.
    /// </summary>
    public bool LeavesWindow { get; init; }

    /// <summary>How many fireworks accompany the banner.</summary>
    public int Fireworks { get; init; }

    /// <summary>The name of a sound that is played when the banner appears; null for none.</summary>
    public string? Fanfare { get; init; }

    /// <summary>The height of the strip at the upper edge of the window that the banner must not cover.</summary>
    public float Under { get; init; }

    /// <summary>The sound when the reward flies to its counter. Null for the usual sound of chips.</summary>
    public string? Sound { get; init; }

    /// <summary>Where the reward's flight starts, counted from the middle of the screen. The banner of a reward sets its own start.</summary>
    public Vector2 From { get; init; } = new(-350, -60);

    /// <summary>How many chips, notes or items fly to the counter.</summary>
    public int Pieces => Type.IsThing ? (int)Math.Clamp(Amount, 1, 10) : Type != RewardType.Chips ? 10 : Amount switch
    {
        >= 1_000_000 => 40,
        >= 250_000 => 30,
        >= 50_000 => 20,
        _ => 10,
    };

    /// <summary>The amount of a currency, or the number of items with "×".</summary>
    public string Sum => Type.IsThing ? $"{Amounts.Written(Amount)}×" : Amounts.Written(Amount);

    /// <summary>The amount with its name: "4,000 chips".</summary>
    public Text Words => Type.Counted is { } phrase ? Text.Key(phrase, ("AMOUNT", Sum))
        : Text.Key("REWARD_INFO_TOOLTIP_TITLE_ITEM", ("AMOUNT", Sum), ("ITEM", Type.Name));

    /// <summary>
    /// The text beside the reward's icon. For a currency this is only the amount, since the icon shows which currency it is. Items are
    /// named.
    /// </summary>
    public Text BesideIcon => Type.IsThing ? Words : Sum;

    /// <summary>
    /// Creates a reward that the server has just granted. The reward's counter doesn't rise until the reward has flown there.
    /// </summary>
    public static Reward Of(Prize prize, Text title)
    {
        var shown = Preview(prize) with { Title = title };
        var (chips, money) = (shown.Type == RewardType.Chips ? shown.Amount : 0, shown.Type == RewardType.HalvestraMoney ? shown.Amount : 0);
        return shown with { Held = shown.Type.Hold?.Invoke(shown.Amount) ?? Wallet.Instance.Hold(chips, money) };
    }

    /// <summary>Describes a prize that the player can still win and doesn't own yet.</summary>
    public static Reward Preview(Prize prize)
    {
        var type = RewardType.Of(prize);
        return new(type, default, type.IsThing ? prize.Amount : prize.Value);
    }

    /// <summary>
    /// Writes a prize like <see cref="Words"/>, but only when the text is read. For letters, which can arrive before the items that they name.
    /// </summary>
    public static Text WordsOf(Prize prize) => Text.MarkedBy(() => Preview(prize).Words.Value);

    /// <summary>
    /// Lets the reward fly to its counter. The code that runs the flight disposes of <see cref="Held"/> when the reward arrives.
    /// </summary>
    public void Fly()
    {
        // Nothing flies over a table while it is the player's turn.
        if (PopupManager.Instance.IsCalled)
        {
            Held?.Dispose();
            return;
        }
        if (!PopupEvents.OnRewardShown.IsHeard) Held?.Dispose();
        PopupEvents.OnRewardShown.Raise(this);
    }
}

/// <summary>A banner that crosses the screen with a reward and closes itself. Several rewards are shown one after the other.</summary>
public sealed class RewardPopup : BasePopup<Reward>
{
    private RewardBanner? m_Banner;

    /// <summary>Whether the banner has left by itself, so that the next one may follow.</summary>
    private bool m_HasLeft;

    public override PopupKind Kind => PopupKind.Scene;
    public override bool CloseOnSceneSwitch => Arguments.LeavesWindow;
    public override float Dims => Arguments.IsAtTable || Arguments.IsOverHand ? 0 : !Arguments.LeavesWindow ? 0.7f : IsLowest ? 0 : base.Dims;
    public override bool PassesBy => Arguments.LeavesWindow;
    public override bool SharesLight => Arguments.LeavesWindow;
    public override bool LeavesAnswers => Arguments.IsOverHand;
    protected override bool ShowsOneByOne => true;

    /// <summary>
    /// Also keeps the banner of a claimed reward away from the cards at the table, if the window where the player has claimed it has closed already.
    /// </summary>
    internal override bool Accept(object? arguments) => base.Accept(
        arguments is Reward { LeavesWindow: true } claimed && PopupManager.Instance.IsTableInSight ? claimed with { IsOverHand = true } : arguments);

    protected override Node Build() => m_Banner = new RewardBanner(Arguments);

    protected override void OnShown()
    {
        m_HasLeft = false;
        Hear(PopupEvents.OnPopupOpened, opened => GiveWay(opened, isOpened: true));
        Hear(PopupEvents.OnPopupClosed, closed => GiveWay(closed, isOpened: false));
    }

    protected override void OnAppeared()
    {
        FireworkManager.Instance.Celebrate(Arguments.Fireworks);
        if (Arguments.Fanfare is { } fanfare && IsOnScreen) SoundManager.Instance.PlaySound(fanfare);
        if (m_Banner is { } banner) banner.Play(() => (Arguments with { From = banner.FlightStart }).Fly(), End);
    }

    private void End()
    {
        m_HasLeft = true;
        // Escape may still be meant for the banner. If a window is open behind the banner, Escape is meant for the window.
        if (PopupManager.Instance.TopInSight == this) PopupManager.Instance.IgnoreEscape();
        Hide();
    }

    /// <summary>
    /// Ends the banners of claimed rewards because another popup has opened, or the player has closed the window where they have claimed. If the
    /// window has closed in the lobby, the banner on the screen stays, since its reward may still be flying.
    /// </summary>
    private void GiveWay(BasePopup other, bool isOpened)
    {
        // Other banners only pass by, and the popups of a table lie behind the window.
        if (other is RewardPopup || other.IsAtTable) return;
        if (Arguments.LeavesWindow && (isOpened || PopupManager.Instance.TableOnScreen is not null)) Hide();
        else SkipClaimed();
    }

    private void SkipClaimed() => SkipWaiting(static reward => reward.LeavesWindow);

    private protected override void ShowNext()
    {
        if (!m_HasLeft && Arguments.LeavesWindow) SkipClaimed();
        base.ShowNext();
    }

    // If the popup closes before the reward has flown to its counter, the counter must show the reward now.
    protected override void OnHidden() => Arguments.Held?.Dispose();
}
