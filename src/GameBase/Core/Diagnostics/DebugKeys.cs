using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Core.Diagnostics;

/// <summary>
/// Shortcuts for players whom the server has marked as developers: Ctrl+Shift+R restarts the game without closing it, and Ctrl+Shift+H
/// shows a sample reward, which isn't paid.
/// </summary>
public sealed class DebugKeys : Component
{
    private static readonly string[] m_Titles = ["PAYMENT SUCCESSFUL!", "TRANSACTION SUCCESSFUL!", "HERE'S A RANDOM REWARD!"];
    private static readonly long[] m_Amounts =
        [10_000, 15_000, 20_000, 50_000, 100_000, 250_000, 1_000_000, 10_000_000, 100_000_000, 1_000_000_000];

    protected override void OnCreate() => Hear(Stage.Current.Keyboard.Unanswered, Answer);

    private static void Answer(InputEvent key)
    {
        if (key is not { Kind: InputKind.KeyDown, Control: true, Shift: true } || !UserManager.Instance.Information.Developer) return;
        if (key.Key == Key.R) ApplicationManager.Instance.RestartGame();
        if (key.Key == Key.H) PopupManager.Instance.Show(Random.Shared.Next(2) == 0
            ? new Reward(RewardType.Chips, Text.Key("FACEBOOK_CONNECTED"), 10_000)
            : new Reward(RewardType.Chips, Pick(m_Titles), Pick(m_Amounts)));
    }

    private static T Pick<T>(T[] from) => from[Random.Shared.Next(from.Length)];
}
