using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Core.Loading.View;

/// <summary>A plain layer over everything, behind which the scene is changed.</summary>
public sealed class SceneCover : Node
{
    private const float FADE_SECONDS = 0.5f;

    private static readonly Colour m_Ink = "#0B1526";

    public SceneCover()
    {
        Stretch = 0;
        Active = false;
        Add(new Blocker());
        Add(new Shade(m_Ink) { Stretch = 0 });
        Add(new Loader(92) { Tint = "#F2C264" });
    }

    public void Close(Action done)
    {
        Tween.Kill(this);
        // The next scene may be wanted while the last one is still being uncovered.
        if (!Active) (Active, Alpha) = (true, 0);
        this.TweenAlpha(1, FADE_SECONDS, Ease.InSine).Unscaled().OnComplete(done);
    }

    public void Open(Action done)
    {
        Tween.Kill(this);
        (Active, Alpha) = (true, 1);
        this.TweenAlpha(0, FADE_SECONDS, Ease.OutSine).Unscaled().OnComplete(() =>
        {
            Active = false;
            done();
        });
    }
}
