/*
 * Supplies the gallery with exhibits of three figures. Each pairs a function that builds a scene
 * with states that act on it. The builders put a PuppetView into a node and start its idle
 * animations; the states find that view's puppet through Figure, so a scene without a PuppetView
 * gives them nothing to act on.
 */
using System.Numerics;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;

namespace Quillfern.Engine.Puppets;

/// <summary>Exhibits of the figures and their animations.</summary>
public static class PuppetExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("Dealer", AtTheRail,
            Playing("deal"), Playing("deal_fast"), Playing("flop_total2"), Playing("spring_shuffle"), Playing("clap"), Playing("tip_1"),
            Playing("bet_idle_blackjack"), Playing("deal_chip_blackjack"), Playing("reaction_smile_total_long"),
            Playing("reaction_laugh_total_long"), Playing("talk_long"),
            new ExhibitState("In plum, looking aside", static node => Dress(node, "outfit_plum", "cards_red"))),
        new("Mr Halvestra", static () => OnPaper("host"),
            Playing("welcome"), Playing("explain"), Playing("cheer"), Playing("think"), Playing("blocked")),
        new("Pembrik", static () => OnPaper("robin"), Playing("hop"), Playing("deliver"), Playing("cheer")),
    ];

    /// <summary>
    /// Forces a loop whatever the animation's file says. Only the play on the same track is
    /// replaced, so idles on other tracks go on.
    /// </summary>
    private static ExhibitState Playing(string animation) => new(animation, node => Figure(node).Play(animation, loop: true));

    private static Puppet Figure(Node node) => node.Find<PuppetView>().First().Puppet;

    private static void Dress(Node node, params ReadOnlySpan<string> skins)
    {
        // Puppet.Dress drops what was worn before, so all skins have to go into one call.
        Figure(node).Dress(skins);
        (Figure(node)["side"], Figure(node)["down"]) = (0.175f, 0.1f);
    }

    private static Node AtTheRail()
    {
        var dealer = new PuppetView("dealer") { Position = new Vector2(0, 60), Scale = new Vector2(2) };
        // These add up only if their tracks differ, because Play replaces what is on the same
        // track.
        foreach (var idle in (string[])["idle_body", "idle_head", "idle_accessoires"]) dealer.Puppet.Play(idle);
        return new Node { dealer, new Shade("#A8743F") { Size = new Vector2(1920, 110) }, dealer.Front };
    }

    private static Node OnPaper(string figure)
    {
        var view = new PuppetView(figure) { Position = new Vector2(0, -320) };
        view.Puppet.Play("idle");
        return new Node { Size = new Vector2(900, 860), Content = { new Frame("ui/frame_popup") { Stretch = 0 }, view } };
    }
}
