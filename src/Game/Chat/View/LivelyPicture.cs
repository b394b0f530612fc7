using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Chat;

/// <summary>An emoticon or a sticker in a conversation or at a seat. While it is visible, it moves in a way that suits its expression.</summary>
internal sealed class LivelyPicture : Node, IUpdate
{
    private readonly Image m_Picture;
    private readonly Motion m_Motion;
    private ScrollView? m_View;

    /// <param name="look">Name of the expression, which decides the motion.</param>
    public LivelyPicture(Picture picture, string look, float size)
    {
        (Size, m_Motion) = (new Vector2(size), MotionOf(look));
        Add(m_Picture = new Image(picture) { Size = new Vector2(size) });
    }

    private enum Motion
    {
        Sways,
        Hops,
        Trembles,
        Beats,
        Breathes,
    }

    public void Update()
    {
        if (m_View?.ShowsPartOf(this) == false) return;
        var (now, size) = ((float)(Stage.Current.Time.Real % 60), Size.X);
        switch (m_Motion)
        {
            case Motion.Hops:
                m_Picture.Y = 0.09f * size * Math.Max(0, Wave(now, 0.5f)) * Math.Max(0, Wave(now, 3));
                m_Picture.Rotation = 4 * Wave(now, 1);
                break;
            case Motion.Trembles:
                m_Picture.X = 0.02f * size * Wave(now, 0.2f) * Math.Max(0, Wave(now, 2));
                break;
            case Motion.Beats:
                m_Picture.Scale = new Vector2(1 + 0.1f * Math.Max(0, Wave(now, 0.4f)) * Math.Max(0, Wave(now, 1.2f)));
                break;
            case Motion.Breathes:
                m_Picture.Scale = new Vector2(1 + 0.02f * Wave(now, 4), 1 + 0.04f * Wave(now, 4));
                break;
            default:
                m_Picture.Rotation = 6 * Wave(now, 3);
                break;
        }
    }

    protected override void OnEnable()
    {
        var above = Parent;
        while (above is not null and not ScrollView) above = above.Parent;
        m_View = above as ScrollView;
    }

    /// <param name="seconds">Duration of a wave. It has to divide a minute, since the clock starts again at 0 after each minute.</param>
    private static float Wave(float now, float seconds) => MathF.Sin(now * MathF.Tau / seconds);

    private static Motion MotionOf(string look) => look switch
    {
        "laugh" or "rich" or "aces" or "applause" or "flutter" or "fireflies" => Motion.Hops,
        "shock" or "angry" or "cry" or "sweat" => Motion.Trembles,
        "love" or "ace" or "starry" => Motion.Beats,
        "sleep" or "poker" or "asleep" or "rolled_up" => Motion.Breathes,
        _ => Motion.Sways,
    };
}
