using System.Collections.Concurrent;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Cheats;

/// <summary>Shows the latest lines of the log above the game. Presses go through it.</summary>
public sealed class DebugLogWindow : PlayerManager<DebugLogWindow>, IUpdate
{
    private const int LINES = 14;
    private const int LONGEST = 110;

    private readonly ConcurrentQueue<string> m_New = [];
    private readonly Queue<string> m_Lines = [];
    private readonly Label m_Text = new("", TextLook.Light, 20)
    {
        Anchor = Anchors.TopLeft,
        Position = new Vector2(16, -12),
        Size = new Vector2(1180, 0),
        Wraps = true,
        Align = Anchors.TopLeft,
    };

    public static bool IsShown => HasInstance && Instance.Node.Active;

    public static void Toggle()
    {
        if (HasInstance) Instance.Node.Active = !Instance.Node.Active;
        else _ = Instance;
    }

    public void Update()
    {
        if (m_New.IsEmpty) return;
        while (m_New.TryDequeue(out var line)) m_Lines.Enqueue(line);
        while (m_Lines.Count > LINES) m_Lines.Dequeue();
        m_Text.Text = string.Join('\n', m_Lines);
    }

    protected override void OnCreate()
    {
        (Node.Stretch, Node.Layer) = (0, UiLayers.Effects);
        Node.Add(new Node
        {
            Anchor = Anchors.BottomLeft,
            Position = new Vector2(20, 20),
            Size = new Vector2(1210, 420),
            Clips = true,
            Content = { new Shade("#0B1526C0") { Stretch = 0 }, m_Text },
        });
        Hear(Log.Written, Record);
    }

    /// <summary>Queues a line of the log. May be called on any thread.</summary>
    private void Record(LogLine line) => m_New.Enqueue(line.Text.Length > LONGEST ? line.Text[..LONGEST] : line.Text);
}
