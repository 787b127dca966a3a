using System.Reflection;
using System.Reflection.Emit;

namespace FernWick.Game.Tests;

/// <summary>The rules, the tables and the player's record run without the engine: on servers, in bots, on every core.</summary>
public class LayerTests
{
    const BindingFlags All = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly Assembly Engine = typeof(World).Assembly;
    static readonly Dictionary<short, OpCode> OpCodesByValue =
        typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value);

    [Theory]
    [InlineData("Match3/Rules")]
    [InlineData("Tables")]
    [InlineData("Player/Data")]
    public void A_pure_layer_uses_nothing_of_the_engine(string folder)
    {
        string source = Path.Combine(ContentFiles.FindRoot(), "..", "src", "Game", folder);
        var files = Directory.GetFiles(source, "*.cs", SearchOption.AllDirectories).Select(file => Path.GetFileName(file).Split('.')[0]).ToHashSet();
        var types = typeof(QUserData).Assembly.GetTypes().Where(type => files.Contains(Outermost(type).Name.Split('`')[0])).ToList();
        Assert.True(types.Count >= files.Count / 2);
        Assert.Empty(types.SelectMany(type => MembersUsedBy(type).Where(IsOfEngine).Select(member => $"{type}: {member.DeclaringType}.{member}")).Distinct());
    }

    static Type Outermost(Type type) => type.DeclaringType is { } outer ? Outermost(outer) : type;

    static bool IsOfEngine(MemberInfo member) => ((member as Type) ?? member.DeclaringType)?.Assembly == Engine;

    static IEnumerable<MemberInfo> MembersUsedBy(Type type)
    {
        if (type.BaseType != null) yield return type.BaseType;
        foreach (var field in type.GetFields(All)) yield return field.FieldType;
        foreach (var method in type.GetMethods(All).Cast<MethodBase>().Concat(type.GetConstructors(All)))
        {
            foreach (var parameter in method.GetParameters()) yield return parameter.ParameterType;
            if (method is MethodInfo { ReturnType: var result }) yield return result;
            if (method.GetMethodBody()?.GetILAsByteArray() is not { } code) continue;
            foreach (int token in Tokens(code))
                yield return type.Module.ResolveMember(token, type.GetGenericArguments(), method.IsGenericMethod ? method.GetGenericArguments() : null)!;
        }
    }

    /// <summary>The tokens of all members that the instructions name.</summary>
    static IEnumerable<int> Tokens(byte[] code)
    {
        for (int i = 0; i < code.Length;)
        {
            var instruction = OpCodesByValue[code[i] == 0xFE ? (short)((0xFE << 8) | code[i + 1]) : code[i]];
            i += instruction.Size;
            if (instruction.OperandType is OperandType.InlineField or OperandType.InlineMethod or OperandType.InlineTok or OperandType.InlineType)
                yield return BitConverter.ToInt32(code, i);
            i += instruction.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + (4 * BitConverter.ToInt32(code, i)),
                _ => 4,
            };
        }
    }
}
