using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Ui;

/// <summary>
/// Turns in the middle of the screen, and keeps presses off it, while something is on its way. After a while it gives up and says so.
/// </summary>
public sealed class HUDLoader : Node
{
    private const float TIME_TO_WAIT_BEFORE_SENDING_FAILED = 10;

    /// <summary>What comes quickly needs no wheel.</summary>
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

    /// <summary>False for what always tells its own end.</summary>
    public bool GivesUp { get; init; } = true;

    /// <param name="failed">Called when it has given up, after the player was told.</param>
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
