using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;
using Quillfern.Protocol.Wheels;

namespace Quillfern.Game.Wheels;

/// <summary>Explains the rules of a wheel, and how likely its three highest prizes are.</summary>
internal static class WheelHelp
{
    public static void Show(SpinningWheelItem wheel)
    {
        var (title, message) = wheel switch
        {
            { IsDaily: true } => ("DAILY_WHEEL_POPUP_INFORMATION_TITLE", "DAILY_WHEEL_POPUP_INFORMATION_DESCRIPTION"),
            { IsConversion: true, IsFivefold: true } => ("GOLDEN_WHEEL_POPUP_INFORMATION_TITLE", "GOLDEN_WHEEL_POPUP_INFORMATION_DESCRIPTION"),
            { IsConversion: true } => ("GOLDEN_WHEEL_POPUP_INFORMATION_TITLE", "GOLDEN_WHEEL_RULES"),
            _ => ("LUCKY_WHEEL_POPUP_INFORMATION_TITLE", "LUCKY_WHEEL_POPUP_INFORMATION_DESCRIPTION"),
        };
        var help = Text.Key(message);
        // Not every server says how likely the slices are.
        if (wheel.Config.Slices.Any(static slice => slice.Chance > 0))
            help = Text.Key("WHEEL_CHANCES", ("RULES", help), ("TOP", ChanceOf(SpinningWheelSliceData.ULTRA)),
                ("NEXT", ChanceOf(SpinningWheelSliceData.MEGA)), ("THIRD", ChanceOf(SpinningWheelSliceData.BIG)));
        HelpMessage.Show(Text.Key(title), help, wheel.IsForTokens ? HelpPages.TOKEN_WHEEL : HelpPages.DAILY_WHEEL);

        Text ChanceOf(string winType) => Amounts.Percent(wheel.Config.Slices.Where(slice => slice.WinType == winType).Sum(static slice => slice.Chance));
    }
}
