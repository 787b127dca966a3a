using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Text.RegularExpressions;

namespace FernWick.Game.Tests;

/// <summary>Reads out of the compiled game which source file uses which type. Constants leave no trace there.</summary>
static partial class CompiledUses
{
    /// <param name="File">Below src/Game, like "Home/QMainDialog.cs".</param>
    /// <param name="TypeFile">Where the type is declared; "Engine/" for all of the engine.</param>
    public sealed record Use(string File, string Type, string TypeFile);

    const BindingFlags Declared =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
    const string SourceFolder = "/src/Game/";

    static readonly Assembly Game = typeof(QUserData).Assembly;
    static readonly Dictionary<short, OpCode> OpCodesByValue =
        typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value);
    static readonly Dictionary<string, string> FileOfType = FindDeclarations();

    public static IReadOnlyList<Use> All { get; } = [.. FindUses().Distinct()];

    /// <summary>A partial type is at home in the file of its name, or else in the first that declares it.</summary>
    static Dictionary<string, string> FindDeclarations()
    {
        string root = Path.GetFullPath(GameContent.Files.Root + "/.." + SourceFolder);
        var files = new Dictionary<string, string>();
        foreach (string path in Directory.GetFiles(root, "*.cs", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            string file = Path.GetRelativePath(root, path).Replace('\\', '/'), text = File.ReadAllText(path);
            if (file.StartsWith("obj/", StringComparison.Ordinal)) continue;
            foreach (Match declaration in Declaration().Matches(text))
            {
                string name = declaration.Groups[1].Value, key = $"{Namespace().Match(text).Groups[1]}.{name}";
                if (!files.TryAdd(key, file) && Path.GetFileNameWithoutExtension(file) == name) files[key] = file;
            }
        }
        return files;
    }

    [GeneratedRegex(@"^(?:\[.*?\] *)?(?:[a-z]+ )*(?:class|struct|record|interface|enum) ([A-Za-z]\w*)", RegexOptions.Multiline)]
    private static partial Regex Declaration();

    [GeneratedRegex(@"^namespace ([\w.]+)", RegexOptions.Multiline)]
    private static partial Regex Namespace();

    static IEnumerable<Use> FindUses()
    {
        using var symbols = MetadataReaderProvider.FromPortablePdbStream(File.OpenRead(Path.ChangeExtension(Game.Location, ".pdb")));
        foreach (Type type in Game.GetTypes())
        {
            if (FileOf(type) is not { } home) continue;
            // Which half of a partial type declares a field isn't known, but the methods that use the field tell.
            if (type.BaseType is { } baseType)
                foreach (Use use in UsesOf(home, [baseType, .. type.GetInterfaces().Except(baseType.GetInterfaces())])) yield return use;
            foreach (MethodBase method in type.GetMethods(Declared).Concat<MethodBase>(type.GetConstructors(Declared)))
                foreach (Use use in UsesOf(FileOf(method, symbols.GetMetadataReader()) ?? home, TypesUsedBy(method))) yield return use;
        }
    }

    static IEnumerable<Use> UsesOf(string file, IEnumerable<Type> types) =>
        from type in types.SelectMany(Unwrap)
        let typeFile = FileOf(type)
        where typeFile is not null
        select new Use(file, NameOf(type), typeFile);

    /// <summary>The type, and what it is an array or a list of.</summary>
    static IEnumerable<Type> Unwrap(Type type)
    {
        if (type.IsGenericParameter) return [];
        return type.HasElementType ? Unwrap(type.GetElementType()!) : type.GenericTypeArguments.SelectMany(Unwrap).Prepend(type);
    }

    static string NameOf(Type type) => type.DeclaringType is { } outer ? NameOf(outer) : type.Name.Split('`')[0];

    static string? FileOf(Type type)
    {
        if (type.Assembly == typeof(World).Assembly) return "Engine/";
        return type.Assembly == Game ? FileOfType.GetValueOrDefault($"{type.Namespace}.{NameOf(type)}") : null;
    }

    static string? FileOf(MethodBase method, MetadataReader symbols)
    {
        DocumentHandle document = symbols.GetMethodDebugInformation(MetadataTokens.MethodDefinitionHandle(method.MetadataToken)).Document;
        if (document.IsNil) return null;
        string path = symbols.GetString(symbols.GetDocument(document).Name).Replace('\\', '/');
        string file = path[(path.LastIndexOf(SourceFolder, StringComparison.Ordinal) + SourceFolder.Length)..];
        return file.StartsWith("obj/", StringComparison.Ordinal) ? null : file;
    }

    static IEnumerable<Type> TypesUsedBy(MethodBase method)
    {
        foreach (ParameterInfo parameter in method.GetParameters()) yield return parameter.ParameterType;
        if (method is MethodInfo { ReturnType: var result }) yield return result;
        Type[] typeArguments = method.DeclaringType!.GetGenericArguments();
        foreach (int token in Tokens(method.GetMethodBody()?.GetILAsByteArray() ?? []))
        {
            MemberInfo member = method.Module.ResolveMember(token, typeArguments, ArgumentsOf(method))!;
            yield return member as Type ?? member.DeclaringType!;
            if (member is FieldInfo field) yield return field.FieldType;
            foreach (Type argument in ArgumentsOf(member)) yield return argument;
        }
    }

    static Type[] ArgumentsOf(MemberInfo member) => member is MethodInfo method ? method.GetGenericArguments() : [];

    /// <summary>The tokens of all members that the instructions name.</summary>
    static IEnumerable<int> Tokens(byte[] code)
    {
        for (int i = 0; i < code.Length;)
        {
            var instruction = OpCodesByValue[code[i] == 0xFE ? (short)((0xFE << 8) | code[i + 1]) : code[i]];
            i += instruction.Size;
            if (instruction.OperandType is OperandType.InlineField or OperandType.InlineMethod
                or OperandType.InlineTok or OperandType.InlineType)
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
