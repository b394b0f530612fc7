using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Accounts.Consent;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Start;

public static class LoginExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("StartScreen", static () => new StartScreen(),
            new ExhibitState("Log-in", static node => node.AddComponent(new RunOnStart(() =>
            {
                DataPairManager.Instance.Init([new(MemberSettings.SIGNING_GIFT, "10000")]);
                ((StartScreen)node).ShowLogin();
            })))),
        new("ConsentPopup", static () => new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.2f }, new PopupLayer() } },
            Consent("Reading", static _ => { }),
            Consent("Options", static popup => Press(popup, "GDPR_OTHER_OPTIONS")),
            Consent("More words", static popup =>
            {
                Press(popup, "GDPR_OTHER_OPTIONS");
                popup.Find("OFFERS")!.Find<Sheet>().First().Press();
            })),
    ];

    private static ExhibitState Consent(string name, Action<Node> step) => new(name, node =>
    {
        var popups = node.Find<PopupLayer>().First();
        node.AddComponent(new RunOnStart(() =>
        {
            popups.Show(new ConsentQuestion(static () => { }));
            step(popups);
        }));
    });

    private static void Press(Node popup, string button) => ((Engine.Ui.Button)popup.Find(button)!).Press();
}
