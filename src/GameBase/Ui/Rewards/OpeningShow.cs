using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Loading.View;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// The base of shows in which the player opens something, such as a chest. Each press ends only the pause that is running, never the next
/// one.
/// </summary>
public abstract class OpeningShow : Node
{
    private const float FADE_SECONDS = 0.33f;

    /// <summary>
    /// Seconds at the end of the show in which presses are ignored. So a player who skips quickly still sees the result, and closes the
    /// show by a later press.
    /// </summary>
    private const float REST_SECONDS = 0.6f;

    private readonly Action m_Close;
    private bool m_IsPressed, m_IsOver;

    protected OpeningShow(Action close)
    {
        (m_Close, Stretch, Alpha) = (close, 0, 0);
        Add(Ground);
        Add(new Blocker(0, Press) { Name = GetType().Name });
        Add(Middle);
    }

    /// <summary>What the show takes place on. It fills the window.</summary>
    protected Node Ground { get; } = new()
    {
        Stretch = 0,
        Content =
        {
            new Image(LoadingScreen.Today.Garden) { Stretch = 0, Scaling = Scaling.Cover },
            new Shade("#0B1526D8", "#0B152690") { Stretch = 0 },
        },
    };

    /// <summary>The show's content, scaled to the size of the window.</summary>
    protected Node Middle { get; } = new();

    protected override bool Arranges => true;

    /// <summary>Whether a press anywhere closes the show when it is over. If not, only the cross closes it.</summary>
    protected virtual bool ClosesByPress => true;

    /// <summary>Ends the current pause. When the show is over, closes the show. Escape does the same.</summary>
    public void GoOn()
    {
        if (m_IsOver) Close();
        else m_IsPressed = true;
    }

    /// <summary>Takes the place of a show of the same kind. The ground stays in sight, and what lay on it fades out.</summary>
    public void Replace(OpeningShow previous)
    {
        Alpha = 1;
        previous.Ground.Active = previous.Interactable = false;
        previous.MoveTo(this);
        previous.TweenAlpha(0, FADE_SECONDS).Replacing().OnComplete(previous.Destroy);
    }

    private void Press()
    {
        if (!m_IsOver || ClosesByPress) GoOn();
    }

    protected abstract IEnumerator Play();

    protected override void OnStart()
    {
        this.TweenAlpha(1, FADE_SECONDS);
        Run(Play());
    }

    protected override void Arrange() => Middle.Scale = new Vector2(Math.Min(WindowShape.Grown, Extent.X / 1640));

    protected void Close() => m_Close();

    /// <summary>Ends the show. Everything stays on the screen until the player closes it.</summary>
    /// <param name="paused">A node that has a pause of its own. Null for none.</param>
    protected IEnumerator Rest(Node? paused = null)
    {
        var shield = new Blocker();
        Add(shield);
        paused?.BringToFront();
        yield return new Seconds(REST_SECONDS);
        shield.Destroy();
        m_IsOver = true;
    }

    protected void AddCross() => Add(new CloseButton(m_Close) { Anchor = Anchors.TopRight, Pivot = Anchors.Centre, Position = new Vector2(-100, -94) });

    /// <summary>Waits for this many seconds, or until the next press.</summary>
    protected IEnumerator Pause(float seconds)
    {
        m_IsPressed = false;
        yield return new WaitForSecondsOrUntil(seconds, () => m_IsPressed);
        m_IsPressed = false;
    }
}
