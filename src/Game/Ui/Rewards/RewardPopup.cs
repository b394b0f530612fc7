using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Core.Scenes;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Ui;

/// <summary>
/// A reward that has been booked already. <paramref name="Held"/> is the wallet's promise: the counter shows the reward when it is
/// disposed of, which the popup sees to.
/// </summary>
public sealed record Reward(RewardType Type, Text Title, long Amount, IDisposable? Held = null) : IPopupArguments<RewardPopup>
{
    /// <summary>A small line under the amount.</summary>
    public Text Note { get; init; }

    /// <summary>How much of the amount the player's rank has added, as the note tells. It is counted up when the rest has been read.</summary>
    public long Bonus { get; init; }

    /// <summary>Shown at a table, which is played on meanwhile.</summary>
    public bool IsAtTable { get; init; }

    /// <summary>Shown among players whose moves are to be seen.</summary>
    public bool IsOverHand { get; init; }

    /// <summary>What stands so far down from the upper edge of the window stays in sight.</summary>
    public float Under { get; init; }

    /// <summary>What is heard of its flight, in place of the usual chips.</summary>
    public string? Sound { get; init; }

    /// <summary>Where the reward flies from, counted from the middle of the screen: a little left of the amount, which stays readable.</summary>
    public Vector2 From { get; init; } = new(-350, -60);

    /// <summary>How many chips, notes or things fly of the reward.</summary>
    public int Pieces => Type.IsThing ? (int)Math.Clamp(Amount, 1, 10) : Type != RewardType.Chips ? 10 : Amount switch
    {
        >= 1_000_000 => 40,
        >= 250_000 => 30,
        >= 50_000 => 20,
        _ => 10,
    };

    /// <summary>How much of a currency, or how many of a thing.</summary>
    public string Sum => Type.IsThing ? $"{Amounts.Written(Amount)}×" : Amounts.Written(Amount);

    /// <summary>How much of what: "4,000 chips".</summary>
    public Text Words => Type.Counted is { } phrase ? Text.Key(phrase, ("AMOUNT", Sum)) : Text.Key("AMOUNT_OF_THING", ("AMOUNT", Sum), ("THING", Type.Name));

    /// <summary>A currency is told by its icon, and needs only the amount. A thing is named.</summary>
    public Text BesideIcon => Type.IsThing ? Words : Sum;

    /// <summary>What an answer has just brought. Its counter shows it when it has arrived there.</summary>
    public static Reward Of(Prize prize, Text title)
    {
        var shown = Preview(prize) with { Title = title };
        var (chips, money) = (shown.Type == RewardType.Chips ? shown.Amount : 0, shown.Type == RewardType.HalvestraMoney ? shown.Amount : 0);
        return shown with { Held = shown.Type.Hold?.Invoke(shown.Amount) ?? Wallet.Instance.Hold(chips, money) };
    }

    /// <summary>What can be won, and isn't the player's yet.</summary>
    public static Reward Preview(Prize prize)
    {
        var type = RewardType.Of(prize);
        return new(type, default, type.IsThing ? prize.Amount : prize.Value * prize.Amount);
    }

    /// <summary>Lets the reward fly to the counter. Whoever sees to that disposes of the promise when it has arrived.</summary>
    public void Fly()
    {
        // Over a table that waits for the player nothing flies.
        if (PopupManager.Instance.IsCalled)
        {
            Held?.Dispose();
            return;
        }
        // At a table nothing is there to which it could fly.
        if (Stage.Current.Scenes.Current == SceneNames.POKER_SCENE || !PopupEvents.OnRewardShown.IsHeard) Held?.Dispose();
        PopupEvents.OnRewardShown.Raise(this);
    }
}

/// <summary>A banner that crosses the screen with a reward and closes itself. Rewards that come at once follow each other.</summary>
public sealed class RewardPopup : BasePopup<Reward>
{
    private RewardBanner? m_Banner;

    public override bool AnimateMenu => false;
    public override bool CloseOnSceneSwitch => false;
    public override float Dims => Arguments.IsAtTable || Arguments.IsOverHand ? 0 : 0.7f;
    protected override bool ShowsOneByOne => true;

    protected override Node Build() => m_Banner = new RewardBanner(Arguments);

    protected override void OnAppeared() => m_Banner?.Play(Arguments.Fly, Hide);

    // Also when it was closed before anything could fly.
    protected override void OnHidden() => Arguments.Held?.Dispose();
}
