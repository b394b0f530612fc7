using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

public static class ItemsExhibits
{
    private static readonly Reward m_Pack = new(new RewardType("items/pack_golden") { IsThing = true, Name = "Golden pack" }, default, 1);

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        Popup("ChestRewardPopup",
            ("Golden", static popups => popups.Show(Opened("golden", new(RewardType.Chips, default, 10_000), new(RewardType.HalvestraMoney, default, 10), m_Pack))),
            ("Hunt", static popups => popups.Show(Opened("hunt", [.. Enumerable.Repeat(m_Pack, 7)])))),
    ];

    private static OpenedChest Opened(string look, params IReadOnlyList<Reward> rewards) =>
        new(new ItemData { AnimatedAssetIdentifier = look, TitleTopGradient = look == "hunt" ? "E86AA6" : "" }, rewards);

    private static Exhibit Popup(string name, params (string Name, Action<IPopupManager> Show)[] states) => new(
        name,
        () => new Node { Stretch = 0, Content = { new Backdrop(), new PopupLayer { Name = "Popups" } } },
        [.. states.Select(static state => new ExhibitState(state.Name, node => state.Show((PopupLayer)node.Children[1])))]);
}
