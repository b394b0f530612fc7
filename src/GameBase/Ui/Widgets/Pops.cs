using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.GameBase.Ui;

public static class Pops
{
    /// <summary>Lets a node jump a little because a flying reward has reached it. A second call starts the jump again.</summary>
    /// <param name="flash">A picture that lights up for a moment. Null for none.</param>
    public static void AnimateParticleReachedEnd(this Node target, Image? flash = null)
    {
        SoundManager.Instance.PlaySound(SoundNames.CHIPS_INCREASE, oneShot: true);
        Tween.Kill(target);
        target.Scale = Vector2.One;
        target.TweenScale(1.1f, 0.025f, Ease.InSine).OnComplete(() => target.TweenScale(1, 0.2f, Ease.OutSine));
        if (flash is null) return;
        Tween.Kill(flash);
        flash.Alpha = 0;
        flash.TweenAlpha(0.5f, 0.025f, Ease.InSine).OnComplete(() => flash.TweenAlpha(0, 0.2f, Ease.OutSine));
    }
}
