using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Lobby.Levels;

/// <param name="Colour">The colour of the name, such as "#75D3C2".</param>
public sealed record MinigameUnlock(Text Name, string Picture, string Colour) : IPopupArguments<MinigameUnlockPopup>;

/// <summary>Shows a place in the village that a level has opened. Its picture is dark until the lock has sprung open.</summary>
public sealed class MinigameUnlockPopup : UnlockPopup<MinigameUnlock>
{
    protected override Text Opened => Text.MarkedBy(() => $"<color={Arguments.Colour}>{Text.Escape(Arguments.Name.InCapitals.Value)}</color>");
    protected override string Picture => Arguments.Picture;
    protected override float LitAfter => 2.1f;
}

public sealed record TournamentUnlock(Tournament Table) : IPopupArguments<TournamentUnlockPopup>;

/// <summary>Shows a table that a level has opened.</summary>
public sealed class TournamentUnlockPopup : UnlockPopup<TournamentUnlock>
{
    protected override Text Opened => TableFacts.NameOf(Arguments.Table).InCapitals;
    protected override string Picture => TableFacts.PictureOf(Arguments.Table);
    protected override Colour Glow => Colour.TryParse(Arguments.Table.Visuals?.TournamentColor, out var colour) ? colour : base.Glow;
    protected override float LitAfter => 1.25f;
}

/// <summary>
/// A banner that shows what has opened, behind a lock that springs open. The banner closes without a press. At a table it covers neither
/// players nor cards, since the game goes on.
/// </summary>
public abstract class UnlockPopup<TArguments> : BasePopup<TArguments> where TArguments : class
{
    private const float DARK = 0.9f, SMALLER = 0.8f, LOCK = 0.66f, OPENS_AFTER = 0.55f, STAYS_LIT = 0.55f;

    private Image? m_Picture;
    private Padlock? m_Lock;
    private RewardBanner? m_Banner;
    private bool m_IsAtTable;

    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => m_IsAtTable ? 0 : 0.7f;
    public override bool LeavesAnswers => m_IsAtTable;

    protected abstract Text Opened { get; }
    protected abstract string Picture { get; }

    /// <summary>The colour of the half-transparent light behind the picture.</summary>
    protected virtual Colour Glow => "#FFC65A";

    /// <summary>Seconds until the lock is out of the way.</summary>
    protected abstract float LitAfter { get; }

    protected override bool ShowsOneByOne => true;

    protected override Node Build()
    {
        m_IsAtTable = PopupManager.Instance.TableOnScreen is not null;
        m_Picture = new Image(Picture) { Size = new Vector2(200), Grey = DARK, Scale = new Vector2(SMALLER) };
        m_Lock = new Padlock { Scale = new Vector2(LOCK) };
        var won = new Node { Y = -44, Content = { new Image("fx/glow", 330) { Light = true, Tint = Glow.Fade(0.56f) }, m_Picture, m_Lock } };
        return m_Banner = new RewardBanner(Text.Key("X_UNLOCKED", ("ITEM", Opened)), won, m_IsAtTable) { LeavesAfter = LitAfter + STAYS_LIT };
    }

    protected override void OnAppeared()
    {
        m_Banner?.Play(static () => { }, Hide);
        m_Lock?.Open(OPENS_AFTER).OnComplete(Sound);
        m_Lock?.Fall(LitAfter - 0.3f);
        m_Picture?.TweenScale(1, 0.33f, Ease.OutBack).Delay(LitAfter);
        if (m_Picture is { } picture) Tween.Between(DARK, 0, 0.33f, grey => picture.Grey = grey, Ease.Linear).Of(picture).Delay(LitAfter);
    }

    private void Sound()
    {
        SoundManager.Instance.PlaySound(SoundNames.UNLOCK, oneShot: true);
        this.DelayedAction(static () => SoundManager.Instance.PlaySound(SoundNames.UNLOCK_JINGLE, oneShot: true), 0.15f);
    }
}
