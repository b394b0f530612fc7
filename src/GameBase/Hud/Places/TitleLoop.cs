using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>
/// A label that shows in turn what a button leads to and, for longer, what is there, such as the name of the player's club. All these labels
/// in the lobby change at the same moment.
/// </summary>
public sealed class TitleLoop : Node, IUpdate
{
    private const float TITLE_SECONDS = 2, OWN_SECONDS = 7, FADE_SECONDS = 0.33f, WAY = 20;

    private readonly Label m_Label;

    public TitleLoop(Label label)
    {
        (m_Label, Look) = (label, label.Look);
        Add(label);
    }

    public Text Title { get; set; }
    public TextLook Look { get; set; }

    /// <summary>What the label shows in turn with the title. Empty if it shows only the title.</summary>
    public Text Own { get; set; }

    /// <summary>The look of <see cref="Own"/>. Null for that of the title.</summary>
    public TextLook? OwnLook { get; set; }

    public void Update()
    {
        var time = (float)(Stage.Current.Time.Real % (TITLE_SECONDS + OWN_SECONDS + 4 * FADE_SECONDS));
        var (seconds, isTitle) = (TITLE_SECONDS + 2 * FADE_SECONDS, true);
        if (time >= seconds) (time, seconds, isTitle) = (time - seconds, OWN_SECONDS + 2 * FADE_SECONDS, false);
        if (Own.IsEmpty) (time, seconds, isTitle) = (FADE_SECONDS, 2 * FADE_SECONDS, true);
        (m_Label.Text, m_Label.Look) = isTitle ? (Title, Look) : (Own, OwnLook ?? Look);
        // The text comes from the left and leaves to the right.
        var (toCome, gone) = (1 - Math.Min(1, time / FADE_SECONDS), 1 - Math.Min(1, (seconds - time) / FADE_SECONDS));
        (X, Alpha) = (WAY * (MathF.Pow(gone, 3) - MathF.Pow(toCome, 3)), 1 - toCome - gone);
    }

    protected override void OnEnable() => Update();
}
