using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Profiles;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>A request to join the club. Members who may answer it see the buttons for that.</summary>
internal sealed class JoinRequest : Node
{
    public JoinRequest(Message request)
    {
        var who = (int)request.Sender;
        Size = new Vector2(880, 116);
        var sheet = new Frame("ui/frame_lit")
        {
            Size = new Vector2(868, 104),
            Content =
            {
                new PressArea(() => PopupManager.Instance.Show(new PlayerToSee(who)))
                {
                    ComesLast = true,
                    Size = new Vector2(88),
                    X = -376,
                    Content =
                    {
                        new Face(who, request.Args.Text(TalkArguments.SENDER_FACE), 88,
                            int.TryParse(request.Args.Text(TalkArguments.SENDER_LEVEL), out var level) ? level : 0),
                    },
                },
                new Label(Text.Key("COMMUNITY_CHAT_JOIN_REQUEST", ("NAME", request.Args.Name(TalkArguments.SENDER))), TextLook.DarkBold, 26)
                { Pivot = Anchors.Left, Position = new Vector2(-316, 12), MaxWidth = 440, Wraps = true, PrefersOneLine = true, LineHeight = 1 },
            },
        };
        var time = ClubNews.TimeOf(request.Timestamp);
        (time.Pivot, time.Position) = (Anchors.Left, new Vector2(-316, -32));
        sheet.Add(time);
        Add(sheet);
        if (!CommunityManager.Instance.MayLetIn) return;
        var id = request.Args.Text(TalkArguments.ID);
        sheet.Add(new Button("ui/btn_naked_small", Text.Key("NO"), () => CommunityManager.Instance.HandleApplication(who, accept: false, id), 28)
        {
            Name = "RejectButton",
            Size = new Vector2(130, 72),
            X = 206,
        });
        sheet.Add(new Button("ui/btn_green_small", Text.Key("YES"), () => CommunityManager.Instance.HandleApplication(who, accept: true, id), 30)
        {
            Name = "LetInButton",
            Size = new Vector2(130, 72),
            X = 348,
        });
    }
}
