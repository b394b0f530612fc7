using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Community;

/// <summary>Celebrates with fireworks that the player's chest is the best possible one. Closes when the player presses.</summary>
public sealed class CommunityChallengeCompletedPopup : BasePopup
{
    private const float SLIDE_SECONDS = 0.33f, FADE_SECONDS = 0.15f, UNTIL_READ = 1.16f;

    private Node m_Cloth = new();
    private Seconds? m_Read;
    private Routine? m_Fireworks;

    public override bool AnimateMenu => false;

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
                    new Label(Text.Key("CART_IS_FULL"), TextLook.Title, 62) { Position = new Vector2(110, 50), MaxWidth = 660 },
                    new Label(Text.Key("CART_IS_FULL_INFO"), TextLook.Light, 30) { Position = new Vector2(110, -36), MaxWidth = 660, Wraps = true },
                },
            }),
        },
    };

    public override bool Dismiss()
    {
        Leave();
        return true;
    }

    protected override void OnEnable() => m_Fireworks = Run(FireworkManager.Instance.KeepCelebrating());

    protected override void OnAppeared()
    {
        m_Read = new Seconds(UNTIL_READ);
        CommunityChallengeManager.NoteCompletedSeen();
        (m_Cloth.X, m_Cloth.Alpha) = (-Stage.Current.Screen.Canvas.X, 0);
        m_Cloth.TweenAlpha(1, FADE_SECONDS, Ease.Linear);
        m_Cloth.TweenX(0, SLIDE_SECONDS, Ease.OutCirc);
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
