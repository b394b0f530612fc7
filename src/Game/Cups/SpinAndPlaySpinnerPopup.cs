using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Cups;

namespace Quillfern.Game.Cups;

public sealed record PrizeSpin(PokerGame Game, SpinAndPlaySpinData Data) : IPopupArguments<SpinAndPlaySpinnerPopup>
{
    /// <summary>Called when the wheel has shown the prize.</summary>
    public Action? Seen { get; init; }
}

/// <summary>The wheel that rises in front of the dealer and stops at the prize. The server has already drawn the prize.</summary>
public sealed class SpinAndPlaySpinnerPopup : BasePopup<PrizeSpin>
{
    private const int ROUNDS = 6;
    private const float RISE = 0.3f, RUN = 2.5f, LAST_STEP = 0.5f, LOOK = 1, AWAY = 0.5f;
    private const float HEIGHT = 62, BELOW = -420;

    /// <summary>The dealer claps if the prize is at least this many buy-ins.</summary>
    private const int LARGE = 10;

    private MerryWheel? m_Wheel;
    private Node? m_Group, m_Rays;
    private Frame? m_Sign;
    private Node? m_Banner;

    public override PopupKind Kind => PopupKind.Scene;
    public override bool DontHideOnQuit => true;
    public override float Dims => 0.55f;

    /// <summary>
    /// Whether the wheel also turns while the player looks at another table. It does, since the server waits only as long as one run of the
    /// wheel takes.
    /// </summary>
    public override bool PlaysUnseen => true;

    /// <summary>The player's first turn. The wheel may still be turning then if its message has come late over a bad connection.</summary>
    protected override IEvent? ClosesWith => Arguments.Game.Events.OnTurnBegan;

    protected override Node Build()
    {
        m_Wheel = new MerryWheel(Arguments.Data.prizes.Select(static slice => slice.prize).Append(Arguments.Data.prize))
        { IsSilent = !IsOnScreen, Y = BELOW, Scale = new Vector2(0.675f) };
        m_Rays = new Image("fx/rays", 1500) { Active = false, Y = HEIGHT, Light = true, Alpha = 0.6f };
        m_Sign = new Frame("ui/title_sign")
        {
            Size = new Vector2(660, 92),
            Y = -262,
            Content = { new Label(Text.Key("FIRST_PLACE_PRIZE"), TextLook.Title, 44) { Y = 2, MaxWidth = 480 } },
        };
        m_Banner = MakeBanner();
        m_Group = new Node { Content = { m_Rays, new Image("fx/glow", 1300) { Y = HEIGHT, Light = true, Tint = "#FFB85A60" }, m_Wheel, m_Sign, m_Banner } };
        return new Node { Stretch = 0, Content = { m_Group } };
    }

    protected override void Arrange() => m_Group?.Scale = new Vector2(WindowShape.Grown);

    protected override void OnAppeared() => Play();

    protected override void OnHidden()
    {
        // When the program ends, the sound manager may already be gone.
        if (SoundManager.HasInstance) SoundManager.Instance.FadeOutSound(SoundNames.SPIN_WHEEL, 0.5f);
        Arguments.Seen?.Invoke();
    }

    private async void Play()
    {
        if (m_Wheel is not { } wheel || m_Group is not { } group) return;
        var token = group.DestroyToken;
        var end = 360 * ROUNDS + wheel.TurnTo(Arguments.Data.prize);
        var before = end - wheel.Slice / 2;
        wheel.Begin();
        wheel.TweenY(HEIGHT, RISE, Ease.OutBack);
        if (IsOnScreen) SoundManager.Instance.PlaySound(SoundNames.SPIN_WHEEL);
        if (!await Tween.Between(0, before, RUN, turn => wheel.Turn = turn, Ease.OutQuad).Of(wheel).Ended(token)) return;
        if (!await Tween.Between(before, end, LAST_STEP, turn => wheel.Turn = turn, Ease.OutBack).Of(wheel).Ended(token)) return;
        Land(wheel);
        if (!await group.TweenY(Screen.Design.Y, AWAY, Ease.InQuad).Delay(LOOK).Ended(token)) return;
        Hide();
    }

    private void Land(MerryWheel wheel)
    {
        wheel.Land();
        SoundManager.Instance.FadeOutSound(SoundNames.SPIN_WHEEL, 0.5f);
        if (IsOnScreen) SoundManager.Instance.PlaySound(SoundNames.SPINNING_WHEEL_LANDS);
        m_Sign?.Active = false;
        m_Rays?.Active = true;
        m_Banner?.Active = true;
        m_Banner?.TweenScale(1, 0.33f, Ease.OutBack);
        m_Group?.TweenAlpha(0, AWAY * 0.8f, Ease.OutSine).Delay(LOOK);
        if (Arguments.Data.prize >= LARGE * Arguments.Game.BuyIn) Arguments.Game.View?.Dealer.Clap();
    }

    private Frame MakeBanner() => new("fx/banner")
    {
        Active = false,
        Size = new Vector2(1060, 236),
        Y = -342,
        Scale = new Vector2(0, 1),
        Content =
        {
            new Label(Text.Key("YOU_PLAY_FOR"), TextLook.Title, 38) { Y = 68, MaxWidth = 600 },
            new Label(Amounts.Written(Arguments.Data.prize), TextLook.Hero, 108) { Name = "DrawnPrize", Y = -18, MaxWidth = 660 },
            new Image("fx/sprig", 110) { X = -390, Alpha = 0.55f },
            new Image("fx/sprig", 110) { X = 390, Alpha = 0.55f, Scale = new Vector2(-1, 1) },
            new Image("fx/spark", 60) { Position = new Vector2(-280, 54) },
            new Image("fx/spark", 42) { Position = new Vector2(286, -52) },
        },
    };
}
