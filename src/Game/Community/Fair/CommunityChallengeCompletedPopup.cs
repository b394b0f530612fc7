using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Community;

/// <summary>Celebrates with fireworks that the player's chest is the best possible one. Closes when the player presses.</summary>
public sealed class CommunityChallengeCompletedPopup : BasePopup
{
    private const float SLIDE_SECONDS = 0.33f, FADE_SECONDS = 0.15f, WORDS_SECONDS = 0.5f, UNTIL_READ = 1.16f;

    private Node m_Cloth = new(), m_Title = new(), m_Words = new();
    private Seconds? m_Read;
    private Routine? m_Fireworks;

    public override PopupKind Kind => PopupKind.Scene;

    protected override Node Build() => new Node
    {
        Stretch = 0,
        Content =
        {
            new Blocker(0, Leave) { Name = "FairCompleted" },
            (m_Cloth = new Node
            {
                Content =
                {
                    new Frame("fx/banner") { Size = new Vector2(1240, 360), Y = -10 },
                    new Image("fx/rays", 460) { Position = new Vector2(-380, 14), Light = true, Alpha = 0.5f },
                    new Image("items/chest_club_emerald", 260) { Position = new Vector2(-380, 14) },
                    (m_Title = new Label(Text.Key("COMMUNITY_CHALLENGE_HAS_BEEN_COMPLETED"), TextLook.Title, 62)
                    { Position = new Vector2(110, 50), MaxWidth = 660 }),
                    (m_Words = new Label(Text.Key("CART_IS_FULL_INFO"), TextLook.Light, 30)
                    { Position = new Vector2(110, -36), MaxWidth = 660, Wraps = true }),
                },
            }),
        },
    };

    public override bool Dismiss()
    {
        Leave();
        return true;
    }

    protected override void OnEnable() => m_Fireworks = Run(Celebrate());

    /// <summary>The cloth slides in first. The title follows, then the words below it, and then the fireworks.</summary>
    protected override void OnAppeared()
    {
        m_Read = new Seconds(UNTIL_READ);
        CommunityChallengeManager.NoteCompletedSeen();
        (m_Cloth.X, m_Cloth.Alpha) = (-Stage.Current.Screen.Canvas.X, 0);
        m_Cloth.TweenAlpha(1, FADE_SECONDS, Ease.Linear);
        m_Cloth.TweenX(0, SLIDE_SECONDS, Ease.OutCirc);
        var rest = m_Title.Y;
        (m_Title.Alpha, m_Title.Y) = (0, rest - 15);
        m_Title.TweenAlpha(1, SLIDE_SECONDS, Ease.Linear).Delay(SLIDE_SECONDS);
        m_Title.TweenY(rest, WORDS_SECONDS, Ease.OutBack).Delay(SLIDE_SECONDS);
        (m_Words.Alpha, m_Words.Scale) = (0, new Vector2(0.75f));
        m_Words.TweenAlpha(1, SLIDE_SECONDS, Ease.Linear).Delay(2 * SLIDE_SECONDS);
        m_Words.TweenScale(1, WORDS_SECONDS, Ease.OutBack).Delay(2 * SLIDE_SECONDS);
    }

    private static IEnumerator Celebrate()
    {
        yield return new Seconds(UNTIL_READ);
        yield return FireworkManager.Instance.KeepCelebrating();
    }

    private void Leave()
    {
        if (m_Read?.IsOver() != true) return;
        m_Read = null;
        m_Fireworks?.Stop();
        m_Cloth.TweenAlpha(0, FADE_SECONDS, Ease.Linear).Delay(SLIDE_SECONDS - FADE_SECONDS);
        m_Cloth.TweenX(Stage.Current.Screen.Canvas.X, SLIDE_SECONDS, Ease.InCirc).OnComplete(Hide);
    }
}
