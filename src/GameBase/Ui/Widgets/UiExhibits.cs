/*
 * Builds a list of named exhibits, each with a function that makes a fresh node tree and, for
 * many, states that put that tree into a certain condition. Most trees come from OnPaper, which
 * lays the widgets on a framed sheet. A state gets the node and uses Each to find the widgets by
 * type, so it needs no reference from the function that made them. The exception is the "Rich"
 * state, which ignores its node and replaces the player information in the shared UserManager.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.Protocol.Configuration;

namespace Quillfern.GameBase.Ui;

/// <summary>The gallery's exhibits of the widgets that all features share.</summary>
public static class UiExhibits
{
    /// <summary>
    /// The list is made once, but the lambdas in it create widgets only when they are called.
    /// Options and pages count from 0: of the slider's three options, SetOptionEnabled(2, false)
    /// turns off "Collections", which leaves two. The "Done" state passes 12 of 10 to show a bar
    /// beyond its goal.
    /// </summary>
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("TipBalloon", static () => OnPaper(
            new TipBalloon { Position = new Vector2(-500, 0) },
            new TipBalloon(leansLeft: true) { Position = new Vector2(500, 0) }),
            new ExhibitState("Short", static node => Each<TipBalloon>(node, static tip => tip.Show(Text.Key("ROLL_NOW")))),
            new ExhibitState("Long", static node =>
                Each<TipBalloon>(node, static tip => tip.Show(Text.Key("NOT_ENOUGH_LEVEL_MESSAGE", ("REQUIREDLEVEL", "28"), ("CURRENTLEVEL", "25")))))),
        new("ProgressBar", static () => OnPaper(new ProgressBar()),
            new ExhibitState("Begun", static node => Each<ProgressBar>(node, static bar => bar.SetProgress(3, 10))),
            new ExhibitState("Growing", static node => Each<ProgressBar>(node, static bar => bar.SetProgress(1_500, 18_000, 20_000, 0.5f))),
            new ExhibitState("Done", static node => Each<ProgressBar>(node, static bar => bar.SetProgress(12, 10)))),
        new("OptionsSlider", static () => OnPaper(new OptionsSlider(1000, "Poker", "Rings", "Collections")),
            new ExhibitState("Second", static node => Each<OptionsSlider>(node, static strip => strip.SetAsSelected(1))),
            new ExhibitState("Two", static node => Each<OptionsSlider>(node, static strip => strip.SetOptionEnabled(2, false)))),
        new("SnappingScrollRect", Pages,
            new ExhibitState("Third page", static node => Each<SnappingScrollRect>(node, static pages => pages.LerpToPage(2)))),
        new("MultiplierStars", static () => OnPaper(new MultiplierStars()),
            new ExhibitState("Three", static node => Each<MultiplierStars>(node, static stars => stars.Update(6, 9)))),
        new("PopupChipCounter", static () => OnPaper(new PopupChipCounter()),
            new ExhibitState("Rich", static _ => UserManager.Instance.Information = new UserInformation { Chips = 1_284_350 })),
        new("HoldButton", static () => OnPaper(
            new HoldButton("ui/btn_orange", "Roll", static () => { }, static () => { }, 46) { Size = new Vector2(420, 120) }),
            new ExhibitState("Held", static node => Each<IPress>(node, Hold))),
        new("RewardInfoTooltip", static () => OnPaper(new RewardInfoTooltip()),
            new ExhibitState("Right", static node => Each<RewardInfoTooltip>(node, static tip => Show(tip, new Vector2(500, 300), HelpPages.ALL))),
            new ExhibitState("Left", static node => Each<RewardInfoTooltip>(node, static tip => Show(tip, new Vector2(-500, 0))))),
        new("FlyingReward", static () => OnPaper(new Thrower())),
        new("TurningRays", static () => OnPaper(new TurningRays(700))),
        new("HUDLoader", static () => new Node { Stretch = 0, Content = { new Backdrop(), new HUDLoader() } },
            new ExhibitState("Waiting", static node => Each<HUDLoader>(node, static loader => loader.Show()))),
    ];

    /// <summary>
    /// Throws from OnStart, since the throw needs a node as its first argument and building the
    /// exhibit alone must not set it off. The exhibit therefore needs no state.
    /// </summary>
    private sealed class Thrower : Node
    {
        protected override void OnStart() => FlyingReward.Throw(this, "icons/chest", 160, new Vector2(400, -200), new Vector2(-500, 250), 5);
    }

    /// <summary>
    /// The target goes in as a function, which here returns the same point at each call. The last
    /// row has an empty second text, to show a reward without a description.
    /// </summary>
    private static void Show(RewardInfoTooltip tip, Vector2 target, string helpPage = "") => tip.Show(() => target,
    [
        ("25,000 chips", "Straight into your purse"),
        (Text.Key("CHEST_GOLDEN"), Text.Key("ITEM_UNLOCK_TEXT")),
        ("Three letters", ""),
    ], helpPage);

    /// <summary>
    /// Sends no release afterwards, so that the button stays held while the state is on view.
    /// </summary>
    private static void Hold(IPress button)
    {
        button.Enter(default);
        button.Down(new PointerEvent(default));
    }

    private static Node Pages()
    {
        var pages = new SnappingScrollRect(new Vector2(900, 420), 20) { Y = 60 };
        // The labels start at 1 but the page indices at 0, so LerpToPage(2) in the "Third page"
        // state leads to "Page 3".
        for (var i = 1; i <= 4; i++)
            pages.Content.Add(new Frame("ui/frame_sheet") { Content = { new Label($"Page {i}", TextLook.DarkBold, 44) } });
        return OnPaper(pages, new PageNavigator(pages, 900) { Y = -240 });
    }

    private static Node OnPaper(params Node[] content)
    {
        var paper = new Node { Size = new Vector2(1400, 800), Content = { new Frame("ui/frame_popup") { Stretch = 0 } } };
        paper.Add(content);
        return paper;
    }

    /// <summary>
    /// T is any class rather than a Node, so that a state can also search by an interface such as
    /// IPress. If nothing matches, the step doesn't run and no error is raised.
    /// </summary>
    private static void Each<T>(Node node, Action<T> step) where T : class
    {
        foreach (var found in node.Find<T>()) step(found);
    }
}
