/*
 * Measures frame by frame how dark the background gets while popups open, close and replace each
 * other. The tests show small popup classes through PopupManager, and Darkness combines the active
 * Blocker nodes into one value. Watch compares each frame with m_Before, the darkness of the frame
 * before, so a test must leave the right starting value there.
 */
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Ui;

public sealed class ShadeTests : StageTest
{
    /// <summary>The largest difference in brightness between two frames.</summary>
    private const float STEP = 0.1f;

    /// <summary>
    /// Starts at 0 in each test, since xUnit creates a new instance per case, and carries the last
    /// darkness from one Watch to the next.
    /// </summary>
    private float m_Before;

    /// <summary>A small value leaves the street in the background bright, a large one darkens it.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.8f)]
    public void No_picture_is_suddenly_darker_or_brighter_than_the_one_before(float dims)
    {
        PopupManager.Instance.Show<Street>();
        Wait(1);
        Small.Strength = dims;
        PopupManager.Instance.Show<Small>();
        Watch(dims);
        PopupManager.Instance.Hide<Small>();
        Watch(0);
    }

    /// <summary>After a purchase, for example, the shop and the bill close and a window with thanks opens.</summary>
    [Fact]
    public void The_background_stays_dark_while_two_windows_give_way_to_a_third()
    {
        Small.Strength = 0.7f;
        PopupManager.Instance.Show<Street>();
        PopupManager.Instance.Show<Small>();
        PopupManager.Instance.Show<Bill>();
        Wait(1);
        // Watch isn't called while these windows open, so the starting darkness is read by hand.
        m_Before = DarknessOver(Stage.Root.Find<Street>().Single());
        PopupManager.Instance.Hide<Bill>();
        PopupManager.Instance.Hide<Small>();
        PopupManager.Instance.Show<Thanks>();
        Watch(0.7f);
    }

    /// <summary>Banners that show what a new level has opened, for example, follow each other like this.</summary>
    [Fact]
    public void The_background_stays_dark_between_a_window_and_one_that_follows_in_the_next_frame()
    {
        Small.Strength = 0.7f;
        PopupManager.Instance.Show<Small>();
        Wait(1);
        PopupManager.Instance.Hide<Small>();
        // One frame passes with the old window closing and no successor, unlike the test above,
        // where nothing runs between Hide and Show.
        Wait(1 / 60f);
        PopupManager.Instance.Show<Thanks>();
        for (var picture = 0; picture < 60; picture++)
        {
            Wait(1 / 60f);
            Assert.InRange(Darkness(Stage.Root.Find<Thanks>().Single().Parent!.Children), 0.6f, 0.71f);
        }
    }

    /// <summary>When the player has chosen a table, for example, the window for the buy-in opens before the choice has closed.</summary>
    [Theory]
    [InlineData(0.7f)]
    [InlineData(0.4f)]
    public void The_background_stays_dark_when_the_next_window_opens_before_the_first_closes(float next)
    {
        Small.Strength = 0.7f;
        PopupManager.Instance.Show<Street>();
        PopupManager.Instance.Show<Small>();
        Wait(1);
        m_Before = DarknessOver(Stage.Root.Find<Street>().Single());
        Small.Strength = next;
        // Both windows are open for a moment here. Their shades mustn't add up, and the background
        // may only grow lighter, because the upper bound follows m_Before down to the new
        // strength.
        PopupManager.Instance.Show<Thanks>();
        PopupManager.Instance.Hide<Small>();
        for (var picture = 0; picture < 60; picture++)
        {
            Wait(1 / 60f);
            var now = DarknessOver(Stage.Root.Find<Street>().Single());
            Assert.InRange(now, next - 0.01f, m_Before + 0.01f);
            m_Before = now;
        }
        Assert.Equal(next, m_Before, 0.01f);
    }

    private void Watch(float end)
    {
        // The cap is fixed before the loop, so overshooting fails: from 0 to 0.8 no frame may
        // exceed 0.81, and with steps of 0.1 the change takes several frames.
        var darkest = Math.Max(m_Before, end) + 0.01f;
        for (var picture = 0; picture < 60; picture++)
        {
            Wait(1 / 60f);
            var now = DarknessOver(Stage.Root.Find<Street>().Single());
            Assert.InRange(now, m_Before - STEP, Math.Min(m_Before + STEP, darkest));
            m_Before = now;
        }
        Assert.Equal(end, m_Before, 0.01f);
    }

    /// <summary>
    /// Counting starts at the popup's own index, so shades among earlier siblings, behind it, are
    /// left out.
    /// </summary>
    private static float DarknessOver(Node popup) => Darkness(popup.Parent!.Children.Skip(popup.ChildIndex));

    /// <summary>
    /// Shades multiply the light they let through: two of 0.7 leave 0.3 × 0.3 = 0.09, a darkness of
    /// 0.91. Without an active shade the result is 0.
    /// </summary>
    private static float Darkness(IEnumerable<Node> nodes) =>
        1 - nodes.OfType<Blocker>().Where(static shade => shade.Active).Aggregate(1f, static (light, shade) => light * (1 - shade.Dims));

    private sealed class Street : BasePopup
    {
        public override bool FullScreenPopup => true;
        protected override Node Build() => new() { Stretch = 0 };
    }

    private class Small : BasePopup
    {
        /// <summary>
        /// Static, so Bill and Thanks share it and it outlives a test. Set it before showing a
        /// window.
        /// </summary>
        public static float Strength { get; set; }
        public override float Dims => Strength;
        protected override Node Build() => new() { Size = new(400, 300) };
    }

    private sealed class Bill : Small;

    private sealed class Thanks : Small;
}
