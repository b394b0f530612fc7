using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>
/// A spinner in the middle of the screen that also blocks presses while something loads. If loading takes too long, the spinner disappears
/// and a message tells the player.
/// </summary>
public sealed class HUDLoader : Node
{
    private const float TIME_TO_WAIT_BEFORE_SENDING_FAILED = 10;

    /// <summary>Seconds before the spinner appears, so that quick answers don't make it flash.</summary>
    private const float SHOWN_AFTER = 0.25f;

    private readonly Blocker m_Shade = new();
    private readonly Loader m_Wheel = new(132);
    private Action? m_Failed;

    public HUDLoader()
    {
        Stretch = 0;
        Active = false;
        Add(m_Shade);
        Add(m_Wheel);
    }

    /// <summary>
    /// Whether the spinner disappears if loading takes too long. Switch this off where the end of loading is always reported.
    /// </summary>
    public bool GivesUp { get; init; } = true;

    /// <param name="failed">Called if loading has taken too long, after the message has been shown.</param>
    public void Show(Action? failed = null)
    {
        Hide();
        m_Failed = failed;
        Active = true;
    }

    public void Hide() => Active = false;

    protected override void OnEnable() => Run(Wait());

    private IEnumerator Wait()
    {
        (m_Wheel.Active, m_Shade.Dims) = (false, 0);
        yield return new Seconds(SHOWN_AFTER);
        (m_Wheel.Active, m_Shade.Dims) = (true, 0.4f);
        if (!GivesUp) yield break;
        yield return new Seconds(TIME_TO_WAIT_BEFORE_SENDING_FAILED - SHOWN_AFTER);
        Hide();
        PopupManager.Instance.ShowMessage(Text.Key("FAILED_TO_LOAD_TITLE"), Text.Key("FAILED_TO_LOAD_MESSAGE"));
        m_Failed?.Invoke();
    }
}
