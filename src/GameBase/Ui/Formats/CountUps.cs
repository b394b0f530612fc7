using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

public static class CountUps
{
    /// <summary>
    /// Counts an amount up or down on a label. A new count on the same label replaces a running one, whose completion callback is then
    /// never called.
    /// </summary>
    public static Tween CurrencyCountTo(this Label label, long from, long to, float seconds, Ease ease = Ease.Linear, string prefix = "")
    {
        var id = (label, nameof(CurrencyCountTo));
        Tween.Kill(id);
        // The tween writes its first value only in the next frame.
        Write(seconds > 0 ? from : to);
        return Tween.Count(from, to, seconds, Write, ease).Id(id).Of(label);

        void Write(long amount) => label.Text = prefix + Amounts.Written(amount);
    }
}
