using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Leaderboards.Trophies;

/// <param name="Cup">The trophy, with the leaderboard as its title.</param>
/// <param name="Name">The trophy's name.</param>
public sealed record LeaderboardReward(Reward Cup, Text Name) : IPopupArguments<LeaderboardRewardPopup>;

/// <summary>Celebrates a trophy with fireworks until the player presses. The trophy then flies to where it is kept.</summary>
public sealed class LeaderboardRewardPopup : BasePopup<LeaderboardReward>
{
    private const float STEP = 0.33f, LEAVES_SECONDS = 0.33f, CUP_Y = 110;

    private readonly List<Node> m_Parts = [];
    private Node? m_Group, m_Hint;
    private bool m_IsReady;

    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => 0.78f;
    protected override bool ShowsOneByOne => true;

    protected override Node Build()
    {
        m_IsReady = false;
        m_Parts.Clear();
        m_Parts.AddRange(
        [
            new Label(Arguments.Cup.Title, TextLook.Hero, 70) { Name = "Title", Y = -150, MaxWidth = 1400 },
            new Label(Arguments.Name, TextLook.Light, 38) { Name = "Cup", Y = -230, MaxWidth = 1400 },
            // The trophy comes last, and with it its light.
            new Node
            {
                Y = CUP_Y,
                Content =
                {
                    new Image("fx/glow", 1300) { Tint = "#FFC65A", Alpha = 0.42f, Light = true },
                    new TurningRays(1300) { Alpha = 0.5f },
                    new Image(Arguments.Cup.Type.Picture) { Size = new Vector2(380) },
                },
            },
        ]);
        m_Hint = new Label(Text.Key("TAP_TO_CONTINUE"), TextLook.Light, 30) { Y = -360, MaxWidth = 1400, Alpha = 0 };
        // The light lies behind the words.
        m_Group = new Node { Content = { m_Parts[^1], m_Parts[0], m_Parts[1], m_Hint } };
        return new Node { Stretch = 0, Content = { m_Group, new Blocker(0, () => Dismiss()) { Name = "TakeCup" } } };
    }

    protected override void Arrange() => m_Group?.Scale = new Vector2(WindowShape.Grown);

    protected override void OnAppeared()
    {
        SoundManager.Instance.PlaySound(SoundNames.TOURNAMENT_WIN);
        foreach (var (i, part) in m_Parts.Index())
        {
            (part.Alpha, part.Scale) = (0, new Vector2(part == m_Parts[^1] ? 0 : 0.75f));
            part.TweenAlpha(1, STEP, Ease.Linear).Delay(i * STEP);
            part.TweenScale(1, 0.5f, Ease.OutBack).Delay(i * STEP);
        }
    }

    protected override void OnEnable() => Run(Celebrate());

    /// <summary>Lets the trophy fly to the player's profile or to the club, while the rest leaves to the right.</summary>
    public override bool Dismiss()
    {
        if (!m_IsReady) return true;
        (Arguments.Cup with { From = new Vector2(0, CUP_Y * WindowShape.Grown) }).Fly();
        m_Group?.TweenX(Extent.X, LEAVES_SECONDS, Ease.InCirc);
        Hide();
        return true;
    }

    /// <summary>Marks the trophy's letter as read, even if the trophy could not fly.</summary>
    protected override void OnHidden() => Arguments.Cup.Held?.Dispose();

    private IEnumerator Celebrate()
    {
        yield return new Seconds(m_Parts.Count * STEP);
        m_IsReady = true;
        m_Hint?.TweenAlpha(1, STEP, Ease.Linear);
        yield return FireworkManager.Instance.KeepCelebrating(inRings: false);
    }
}
