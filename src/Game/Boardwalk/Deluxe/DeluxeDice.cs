using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>All kinds of deluxe dice, the most precious last.</summary>
internal static class DeluxeDice
{
    public static readonly (int Die, string Look)[] Kinds = [(ItemIds.JADE_DICE, "jade"), (ItemIds.AMBER_DICE, "amber"), (ItemIds.RUBY_DICE, "ruby")];

    /// <summary>The tile of such dice on the board that is open.</summary>
    public static Node? TileOf(int die) => Array.Find(Kinds, kind => kind.Die == die).Look is { } look ? Stage.Current.Root.Find($"Deluxe_{look}") : null;

    /// <summary>In which light the street lies.</summary>
    public static Colour GlowOf(string look) => look switch { "jade" => "#2FD69A", "amber" => "#FFB04A", _ => "#F0405A" };

    /// <summary>The player's own, and those that wait for him as a gift.</summary>
    public static long AmountOf(int die) => InventoryManager.Instance.GetShownAmount(die) + PaidRollIntroduction.GiftOf(die);

    /// <summary>Tells how one wins with deluxe dice.</summary>
    public static RoundButton Help(float size) => new("ui/btn_round_blue", "icons/help", Explain, size) { Name = "DeluxeHelpButton" };

    private static void Explain() =>
        PopupManager.Instance.ShowMessage(Text.Key("DELUXE_DICE"), Text.Key("DELUXE_DICE_HELP"));
}
